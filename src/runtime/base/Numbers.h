#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Numbers as ECMAScript writes and reads them, which is what the servers and the tables speak: 1e20 comes in
// digits, 1e21 as "1e+21".
std::string numberText(double value);
void appendNumber(std::string& text, double value);
void appendNumber(std::string& text, uint64_t value);
void appendNumber(std::string& text, int64_t value);
double toNumber(std::string_view text);  // NaN when the text spells no number; 0 when it is blank

// The fraction is cut, then the rest wrapped modulo 2^32; NaN and the infinities give 0.
uint32_t toU32(double value);
inline int32_t toI32(double value) { return static_cast<int32_t>(toU32(value)); }
