/*
 * String helpers built on the standard library. They don't share any state, and what they return
 * is a new value.
 */
#include "runtime/base/Strings.h"

#include <cmath>
#include <cstdio>
#include <ctime>

std::string replaceFirst(std::string text, std::string_view what, std::string_view with) {
    if (const size_t at = text.find(what); at != text.npos) text.replace(at, what.size(), with);
    return text;
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
    // An empty text is found at every position, so the loop below would insert `with` without end.
    if (what.empty()) return text;
    for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
        text.replace(at, what.size(), with);
    return text;
}

std::string lowerCase(std::string text) {
    for (char& c : text) c = c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
    return text;
}

std::string upperCase(std::string text) {
    for (char& c : text) c = c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
    return text;
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> fields;
    // Each round cuts one field off the front. "a,,b" gives "a", "" and "b", and an empty text
    // gives one empty field.
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        fields.emplace_back(text.substr(0, end));
    fields.emplace_back(text);
    return fields;
}

std::string twoDecimals(double value) {
    char text[320];
    // Halves are rounded up before printing: 0.125 becomes floor(13.0) / 100, while "%.2f" alone
    // prints "0.12".
    std::snprintf(text, sizeof text, "%.2f", std::floor(value * 100 + 0.5) / 100);
    return text;
}

LocalDate localDate(int64_t msSince1970) {
    const std::time_t seconds = msSince1970 / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday};
}
