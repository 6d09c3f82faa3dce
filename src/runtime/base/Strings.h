#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Inserted text is not searched again.
std::string replaceFirst(std::string text, std::string_view what, std::string_view with);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);

// These functions change only ASCII letters, and are for keys and names. For texts that the player reads, use
// LTCapitals().
std::string lowerCase(std::string text);
std::string upperCase(std::string text);

std::vector<std::string> split(std::string_view text, char separator);  // keeps empty fields
std::string twoDecimals(double value);  // such as "0.50"; rounds 0.125 to "0.13"

struct LocalDate {
    int year, month, day;  // January is 1
};
LocalDate localDate(int64_t msSince1970);  // in the device's time zone
