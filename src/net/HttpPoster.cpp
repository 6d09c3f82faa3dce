/*
 * Sends a report together with data about the client and the current UTC time, and drops the
 * answer.
 */
#include "net/HttpPoster.h"

#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

void HttpPoster::post(const std::string& url, const std::string& reportType, const Json& report) {
    tm utc{};
    const time_t now = rt().clock.wallMs() / 1000;
    gmtime_r(&now, &utc);
    rt().http.post(url,
                   {{"platform", std::string(Configuration::osName())},
                    {"bundle_id", Configuration::bundleId()},
                    {"version", Configuration::clientVersion()},
                    {"report_type", reportType},
                    {"json_string", report.write()},
                    {"post_time", dateText(utc, "%Y UTC")}},
                   [](const HttpAnswer&) {});
}

std::string HttpPoster::dateText(const tm& time, const char* zoneAndYear) {
    // Always in English; strftime would use the system's language.
    static constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    static constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                             "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // The formatted rest must fit in 40 bytes with its final zero; " 14:03:05 2025 UTC" takes 18
    // characters.
    char rest[40];
    strftime(rest, sizeof rest, (std::string(" %H:%M:%S ") + zoneAndYear).c_str(), &time);
    // `tm_wday` counts from Sunday as 0 and `tm_mon` from January as 0. Both are used as indexes
    // without a check, so `time` must hold valid values.
    return std::string(days[time.tm_wday]) + " " + months[time.tm_mon] + " " + std::to_string(time.tm_mday) +
           rest;
}
