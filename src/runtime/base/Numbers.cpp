/*
 * Turns numbers into text and text into numbers on top of std::to_chars and std::from_chars, which
 * know neither the notation nor the special values wanted here. The double overload of
 * appendNumber gets its digits from the library, places the point itself and calls the uint64_t
 * overload for an exponent. The functions share no state.
 */
#include "runtime/base/Numbers.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>

// The largest value, 18446744073709551615, fills all 20 characters. No terminator is needed, since
// the end pointer gives the length.
void appendNumber(std::string& text, uint64_t value) {
    char digits[20];
    text.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

void appendNumber(std::string& text, int64_t value) {
    char digits[20];
    text.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

void appendNumber(std::string& text, double value) {
    if (std::isnan(value)) {
        text += "NaN";
        return;
    }
    if (std::isinf(value)) {
        text += value < 0 ? "-Infinity" : "Infinity";
        return;
    }
    // Also catches -0, which is therefore written without its sign.
    if (value == 0) {
        text += '0';
        return;
    }
    if (value < 0) {
        text += '-';
        value = -value;
    }
    // Gives the shortest digits that read back as the same number, as d.ddde±xx. The code below places the
    // decimal point.
    char buffer[40];
    const char* end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific).ptr;
    std::string digits;
    const char* at = buffer;
    for (; *at != 'e'; ++at) {
        if (*at != '.') digits += *at;
    }
    int exponent = 0;
    // from_chars accepts a minus but no plus, so a plus is skipped.
    std::from_chars(at + (at[1] == '+' ? 2 : 1), end, exponent);
    // The point comes after this many digits: 123.45 gives the digits 12345 and exponent 2, so
    // point is 3.
    const int count = static_cast<int>(digits.size()), point = exponent + 1;
    if (count <= point && point <= 21) {
        text += digits;
        text.append(point - count, '0');
    } else if (0 < point && point <= 21) {
        text.append(digits, 0, point).append(1, '.').append(digits, point);
    } else if (-6 < point && point <= 0) {
        // 0.000001 has point -5 and gets five zeros; 1e-7 has point -6 and takes the exponent form
        // below.
        text += "0.";
        text.append(-point, '0');
        text += digits;
    } else {
        text += digits[0];
        if (count > 1) text.append(1, '.').append(digits, 1);
        text += 'e';
        text += exponent < 0 ? '-' : '+';
        appendNumber(text, uint64_t(std::abs(exponent)));
    }
}

std::string numberText(double value) {
    std::string text;
    appendNumber(text, value);
    return text;
}

double toNumber(std::string_view text) {
    constexpr double none = std::numeric_limits<double>::quiet_NaN();
    constexpr std::string_view blanks = " \t\n\v\f\r";
    const auto first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos) return 0;
    text = text.substr(first, text.find_last_not_of(blanks) + 1 - first);

    // A bare "0x" and a signed "-0x10" don't enter here. They give NaN below, where reading stops
    // at the x.
    if (text.size() > 2 && text[0] == '0' && (text[1] == 'x' || text[1] == 'X')) {
        double value = 0;
        for (const char c : text.substr(2)) {
            int digit = 0;
            if (std::from_chars(&c, &c + 1, digit, 16).ptr != &c + 1) return none;
            // Summing up in a double lets long hex texts lose precision instead of overflowing.
            value = value * 16 + digit;
        }
        return value;
    }
    double sign = 1;
    if (text[0] == '+' || text[0] == '-') {
        sign = text[0] == '-' ? -1 : 1;
        text.remove_prefix(1);
    }
    if (text == "Infinity") return sign * std::numeric_limits<double>::infinity();
    // from_chars also accepts "inf", "nan" and a second sign, which are no numbers here.
    if (text.empty() || !((text[0] >= '0' && text[0] <= '9') || text[0] == '.')) return none;
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up, so "12px" gives NaN.
    if (end != text.data() + text.size()) return none;
    // from_chars doesn't tell whether the value was too large or too small. strtod returns infinity or 0.
    if (error == std::errc::result_out_of_range) value = std::strtod(std::string(text).c_str(), nullptr);
    return sign * value;
}

uint32_t toU32(double value) {
    if (!std::isfinite(value)) return 0;
    // fmod keeps the sign: -1 stays -1 and becomes 4294967295 by way of int64_t. Converting a
    // negative double straight to uint32_t would be undefined.
    const double wrapped = std::fmod(std::trunc(value), 4294967296.0);
    return static_cast<uint32_t>(static_cast<int64_t>(wrapped));
}
