#pragma once

// Factors from one unit to another.
namespace ARY_TYPE {
constexpr double SEC_TO_MILLISEC = 1000;
constexpr double MINUTES_TO_SECONDS = 60;
constexpr double HOURS_TO_MINUTES = 60;
constexpr double DAYS_TO_HOURS = 24;
constexpr double WEEKS_TO_DAYS = 7;
constexpr double MINUTES_TO_MILLISEC = 60'000;
constexpr double HOURS_TO_MILLISEC = 3'600'000;
constexpr double DAYS_TO_MILLISEC = 86'400'000;
constexpr double WEEKS_TO_MILLISEC = 604'800'000;
constexpr double HOURS_TO_SECONDS = 3'600;
constexpr double DAYS_TO_SECONDS = 86'400;
constexpr double WEEKS_TO_SECONDS = 604'800;
constexpr double KILOMETER_TO_METER = 1'000;
}  // namespace ARY_TYPE
