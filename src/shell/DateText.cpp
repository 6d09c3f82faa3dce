/*
 * Converts between seconds since 1970 and UTC date texts; only the time zone lookup uses the
 * device's local time.
 */
#include "shell/DateText.h"

#include <chrono>
#include <cstdio>
#include <ctime>

std::string dateText(int64_t secondsSince1970) {
    const std::time_t moment = secondsSince1970;
    std::tm parts{};
    char text[40];
    if (!gmtime_r(&moment, &parts)) return {};
    return {text, std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &parts)};
}

std::optional<int64_t> parseDate(std::string_view text) {
    const std::string whole(text);
    unsigned year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    int end = 0;
    // %n stores the number of characters read so far: "2026/03/05 09:07:00" sets `end` to 10 after
    // the date, then to 19. "2026/03/05 09:07" stops with 10, which differs from its length of 16,
    // so it is refused below.
    std::sscanf(whole.c_str(), "%4u%*1[-/]%2u%*1[-/]%2u%n %2u:%2u:%2u%n", &year, &month, &day, &end, &hour,
                &minute, &second, &end);
    if (end == 0 || static_cast<size_t>(end) != whole.size()) return {};
    // %u also accepts a minus sign and wraps to a huge number, which these limits refuse.
    if (year > 9999 || month > 12 || day > 31 || hour > 23 || minute > 59 || second > 59) return {};

    namespace chrono = std::chrono;
    const chrono::year_month_day date{chrono::year(static_cast<int>(year)), chrono::month(month),
                                      chrono::day(day)};
    if (!date.ok()) return {};
    const int64_t days = chrono::sys_days(date).time_since_epoch().count();
    return days * 86'400 + hour * 3600 + minute * 60 + second;
}

int32_t timeZoneMinutes(int64_t secondsSince1970) {
    const std::time_t moment = secondsSince1970;
    std::tm parts{};
    return localtime_r(&moment, &parts) ? static_cast<int32_t>(parts.tm_gmtoff / 60) : 0;
}
