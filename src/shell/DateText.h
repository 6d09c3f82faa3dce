#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Formats a date as the game hall and the client exchange it: "2026/03/05 09:07:00", in UTC.
std::string dateText(int64_t secondsSince1970);
// Reads a date in this format, also with dashes or without a time. Returns nullopt for any other text.
std::optional<int64_t> parseDate(std::string_view text);

// Returns the device's offset from UTC at that moment, positive in the east.
int32_t timeZoneMinutes(int64_t secondsSince1970);
