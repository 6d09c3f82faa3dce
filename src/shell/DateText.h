#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Dates as they travel between the game hall and the client: "2026/03/05 09:07:00", in UTC.
std::string dateText(int64_t secondsSince1970);
// Also takes dashes, and a day without its time. Nothing for any other text.
std::optional<int64_t> parseDate(std::string_view text);

// How far the device's clock is east of UTC at that moment.
int32_t timeZoneMinutes(int64_t secondsSince1970);
