#pragma once
#include <string>
#include <string_view>

// Each invalid byte becomes one U+FFFD.
std::u32string fromUtf8(std::string_view text);
std::string toUtf8(char32_t character);
std::string toUtf8(std::u32string_view text);

std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);
constexpr bool isLineBreak(char32_t character) {
    return (character >= '\n' && character <= '\r') || character == 0x85 || character == 0x2028 ||
           character == 0x2029;
}
constexpr bool isLowSurrogate(char16_t unit) { return unit >> 10 == 0x37; }  // the second half of a pair
