#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Conversions by the rules of ECMAScript, which the servers and the tables use: 1e20 is written in digits,
// 1e21 as "1e+21".
std::string numberText(double value);
void appendNumber(std::string& text, double value);
void appendNumber(std::string& text, uint64_t value);
void appendNumber(std::string& text, int64_t value);
double toNumber(std::string_view text);  // NaN if the text is no number; 0 if it is blank

// Truncates, then wraps modulo 2^32; NaN and infinities give 0.
uint32_t toU32(double value);
inline int32_t toI32(double value) { return static_cast<int32_t>(toU32(value)); }
