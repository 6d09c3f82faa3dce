#pragma once
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>

#include <glm/vec2.hpp>

struct Box;

// Assertions, time units, rounding, angles and geometry. Angles are in radians.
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
    // Sets the function that receives the reports of Assert. Without one, they go to the log.
    static void onAssert(std::function<void(const std::string& report)> reporter);
    static std::string getStackTrace();  // returns "StackTrace:", then one line for each call
    // Formats a duration like "1h 2m". Begins with the largest unit that is not 0, and uses at most `units`
    // units. Units that are 0 are left out. If `units` is 1, adds 1 to minutes, hours or days: 60 to
    // 119 seconds give "2m".
    static std::string getShowTimeString(int64_t ms, int32_t units = 2);
    static void gc();  // returns unused memory to the system; called between the loading steps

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
    // Rounds to a multiple of `multiple`, halves up. Returns 0 if `multiple` is 0.
    static uint32_t mRound(uint32_t number, uint32_t multiple);
    // Returns nullopt unless n is 1 to 9.
    static std::optional<std::string> getNumberToRomanNumber(uint32_t n);

    static double wrapRadianToPNPI(double angle);  // result: above -pi, up to pi
    static double wrapRadianTo2PI(double angle);   // result: from 0 to below 2 pi
    // Interpolates between two angles, the shorter way.
    static double lerpRadian(double a, double b, double t);
    static double radianDifference(double a, double b);
    static double radianSubtract(double a, double b);  // a - b by the shorter way around; may be negative
    static constexpr double FAR_AWAY = std::numeric_limits<double>::max();
    // Returns the distance to a segment. With onSegmentOnly, returns FAR_AWAY for points beyond its ends.
    static double b2PointToLineDistance(glm::dvec2 start, glm::dvec2 end, glm::dvec2 point,
                                        glm::dvec2* projection = nullptr, bool onSegmentOnly = false);
    static glm::dvec2 rotatePoint(glm::dvec2 point, double angle);
    // Returns the bounds of the box after rotating it about its centre.
    static Box rotateRectangle(const Box& box, double angle);

    // Returns the address of the file for the current language: inserts the language's folder before the file
    // name.
    static std::string getUrlForLanguage(const std::string& address);
    // Replaces "#^country^#" by the language's folder.
    static std::string getUrlForLanguageSince1_8_0(const std::string& address);
    static std::string getAccountPlatformName();
};
