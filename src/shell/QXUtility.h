#pragma once
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>

#include <glm/vec2.hpp>

struct Box;

// Assertions, time units, tolerant numbers and angles. Angles are radians.
class QXUtility {
public:
    QXUtility() = delete;

    static constexpr double PACK_FACTOR = 1000;
    static constexpr int32_t DAYS_TO_SECONDS = 86400;
    static constexpr int32_t DAYS_TO_MILLISECONDS = 86400000;
    static constexpr int32_t HOURS_TO_MILLISECONDS = 3600000;
    static constexpr int32_t HOURS_TO_SECONDS = 3600;
    static constexpr int32_t MINUTES_TO_MILLISECONDS = 60000;
    static constexpr int32_t MINUTES_TO_SECONDS = 60;
    static constexpr double PROXIMITY_ZERO_VALUE = 0.00001;
    static constexpr double DEGREES_TO_RADIANS = 0.017453292519943295;
    static constexpr double SEC_TO_MILLISEC = 1000;
    static constexpr double KILOMETER_TO_METER = 1000;

    // Reports a failed condition with the stack trace, and continues.
    static void Assert(bool condition, const std::string& text);
    // Throws an Error if the condition is false; the main loop catches it.
    static void ReleaseAssert(bool condition, const std::string& text);
    // Receives the reports of Assert, which otherwise go to the log.
    static void onAssert(std::function<void(const std::string& report)> reporter);
    static std::string getStackTrace();  // "StackTrace:", then one line for each call
    // Formats a duration like "1h 2m": up to `units` units from the largest that is not 0, without zeros. A
    // single unit is rounded up.
    static std::string getShowTimeString(int64_t ms, int32_t units = 2);
    static void gc();  // returns unused memory to the system, between the loading steps

    static double square(double v) { return v * v; }
    static double clamp(double a, double low, double high) { return a < low ? low : a > high ? high : a; }
    // The target is the first argument: t = 0 gives b, t = 1 gives a.
    static double lerpNumber(double a, double b, double t);
    static int32_t getCeilingDivideValue(double dividend, double divider);
    static int32_t getFloorDivideValue(double dividend, double divider);
    static double roundToPrecision(double number, int32_t digits = 0);
    static double roundToNearest(double number, double step = 1);
    static double roundUpToNearest(double number, double step = 1);
    static double roundDownToNearest(double number, double step = 1);
    // Rounds halves up; a multiple of 0 gives 0.
    static uint32_t mRound(uint32_t number, uint32_t multiple);
    static std::optional<std::string> getNumberToRomanNumber(uint32_t n);  // 1 to 9

    static double wrapRadianToPNPI(double angle);            // (-pi, pi]
    static double wrapRadianTo2PI(double angle);             // [0, 2 pi)
    static double lerpRadian(double a, double b, double t);  // the shorter way
    static double radianDifference(double a, double b);
    static double radianSubtract(double a, double b);  // a - b, signed, the shorter way
    static constexpr double FAR_AWAY = std::numeric_limits<double>::max();
    // Returns the distance to a segment. With onSegmentOnly, returns FAR_AWAY for points beyond its ends.
    static double b2PointToLineDistance(glm::dvec2 start, glm::dvec2 end, glm::dvec2 point,
                                        glm::dvec2* projection = nullptr, bool onSegmentOnly = false);
    static glm::dvec2 rotatePoint(glm::dvec2 point, double angle);
    static Box rotateRectangle(const Box& box, double angle);  // bounds of the box rotated about its centre

    // Inserts the language's folder before the file name.
    static std::string getUrlForLanguage(const std::string& address);
    static std::string getUrlForLanguageSince1_8_0(const std::string& address);  // replaces "#^country^#"
    static std::string getAccountPlatformName();
};
