/*
 * Offers a one-way report post and the date format it uses.
 */
#pragma once
#include <ctime>
#include <string>

#include "runtime/base/Json.h"

// Posts a report and ignores the answer.
class HttpPoster {
public:
    // Values for the `reportType` of `post`, which sends them unchanged.
    static constexpr const char* REPORT_TYPE_RUNTIME_LOG = "RUNTIME_LOG";
    static constexpr const char* REPORT_TYPE_NET_FAILED = "NETWORK_FAILED";
    static constexpr const char* REPORT_TYPE_ENGINE_LOG = "ENGINE_LOG";

    static void post(const std::string& url, const std::string& reportType, const Json& report);
    // `zoneAndYear` is itself a strftime format, such as "%Y UTC".
    static std::string dateText(const tm& time, const char* zoneAndYear);  // "Tue Dec 9 14:03:05 ..."
};
