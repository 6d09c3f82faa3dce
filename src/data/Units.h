#pragma once

// Factors from one unit to another.
namespace ARY_TYPE {
constexpr double SEC_TO_MILLISEC = 1000;
constexpr double MINUTES_TO_SECONDS = 60;
constexpr double MINUTES_TO_MILLISEC = 60'000;
constexpr double HOURS_TO_SECONDS = 3'600;
constexpr double DAYS_TO_SECONDS = 86'400;
constexpr double KILOMETER_TO_METER = 1'000;
}  // namespace ARY_TYPE
