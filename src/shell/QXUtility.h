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

    // A broken expectation that the program survives: reported with the stack, and the caller goes on.
    static void Assert(bool condition, const std::string& text);
    // One that it does not: an Error, up to the loop.
    static void ReleaseAssert(bool condition, const std::string& text);
    // Takes the reports of Assert; the log has them until somebody does.
    static void onAssert(std::function<void(const std::string& report)> reporter);
    static std::string getStackTrace();  // "StackTrace:", then one line a frame
    // "1h 2m": so many units from the largest that is not 0, without the zeros. One alone is rounded up.
    static std::string getShowTimeString(int64_t ms, int32_t units = 2);
    static void gc();  // gives unused memory back, between the loading steps

    static double square(double v) { return v * v; }
    static double clamp(double a, double low, double high) { return a < low ? low : a > high ? high : a; }
    // The target comes first: t = 0 gives b, t = 1 gives a.
    static double lerpNumber(double a, double b, double t);
    static int32_t getCeilingDivideValue(double dividend, double divider);
    static int32_t getFloorDivideValue(double dividend, double divider);
    static double roundToPrecision(double number, int32_t digits = 0);
    static double roundToNearest(double number, double step = 1);
    static double roundUpToNearest(double number, double step = 1);
    static double roundDownToNearest(double number, double step = 1);
    static uint32_t mRound(uint32_t number, uint32_t multiple);  // halves go up; a multiple of 0 gives 0
    static std::optional<std::string> getNumberToRomanNumber(uint32_t n);  // 1 to 9

    static double wrapRadianToPNPI(double angle);            // (-pi, pi]
    static double wrapRadianTo2PI(double angle);             // [0, 2 pi)
    static double lerpRadian(double a, double b, double t);  // the shorter way
    static double radianDifference(double a, double b);
    static double radianSubtract(double a, double b);  // a - b, signed, the shorter way
    static constexpr double FAR_AWAY = std::numeric_limits<double>::max();
    // The distance to a segment; with onSegmentOnly, FAR_AWAY for a point beside its ends.
    static double b2PointToLineDistance(glm::dvec2 start, glm::dvec2 end, glm::dvec2 point,
                                        glm::dvec2* projection = nullptr, bool onSegmentOnly = false);
    static glm::dvec2 rotatePoint(glm::dvec2 point, double angle);
    static Box rotateRectangle(const Box& box, double angle);  // bounds of the box turned about its centre

    // The language's folder before the file name.
    static std::string getUrlForLanguage(const std::string& address);
    static std::string getUrlForLanguageSince1_8_0(const std::string& address);  // in place of "#^country^#"
    static std::string getAccountPlatformName();
};
