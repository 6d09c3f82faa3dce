#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What is put in is never searched again.
std::string replaceFirst(std::string text, std::string_view what, std::string_view with);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);

// Of the ASCII letters only, for keys and names; what the player reads has LTCapitals().
std::string lowerCase(std::string text);
std::string upperCase(std::string text);

std::vector<std::string> split(std::string_view text,
                               char separator);  // keeps empty fields; never empty itself
std::string twoDecimals(double value);           // "0.50"; a tie rounds up

struct LocalDate {
    int year, month, day;  // January is 1
};
LocalDate localDate(int64_t msSince1970);  // in the device's time zone
