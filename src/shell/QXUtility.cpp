/*
 * Implements assertions, duration texts, rounding, angles, plane geometry and addresses that
 * depend on the language. The numeric functions depend only on their arguments; Assert also uses
 * the reporter that onAssert stores, and the address functions use the current language.
 * roundToNearest and its up and down variants first clean the quotient with steps(). The angle
 * functions first cut off whole turns, so that adding or subtracting one turn is enough to reach
 * their range.
 */
#include "shell/QXUtility.h"

#include <array>
#include <cmath>

#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/display/Node.h"
#include "runtime/system/Runtime.h"
#include "shell/Texts.h"

namespace {

constexpr double Pi = 3.141592653589793;

std::function<void(const std::string&)> assertReporter;

// Halves go towards positive infinity: 2.5 gives 3 and -2.5 gives -2, where std::round would give
// -3.
double halfUp(double value) { return std::floor(value + 0.5); }

// Keeps a quotient such as 1.9999999999998 from counting as less than 2.
double steps(double number, double step) { return QXUtility::roundToPrecision(number / step, 10); }

// Keeps the sign of the angle: 5 pi gives pi, and -5 pi gives -pi.
double remainderOfTurn(double angle) { return angle - toI32(angle / (2 * Pi)) * 2 * Pi; }

}  // namespace

void QXUtility::Assert(bool condition, const std::string& text) {
    if (condition) return;
    const std::string report = "[Assert]" + text + "\nstackTrace:\n" + getStackTrace();
    if (assertReporter) {
        assertReporter(report);
    } else {
        logLines(report);
    }
}

void QXUtility::ReleaseAssert(bool condition, const std::string& text) {
    if (!condition) throw Error("[ReleaseAssert]" + text);
}

void QXUtility::onAssert(std::function<void(const std::string&)> reporter) {
    assertReporter = std::move(reporter);
}

std::string QXUtility::getStackTrace() { return "StackTrace:\n" + CallStack::here().text(); }

std::string QXUtility::getShowTimeString(int64_t ms, int32_t units) {
    static constexpr std::array<std::pair<int32_t, char>, 4> all{{{DAYS_TO_MILLISECONDS, 'd'},
                                                                  {HOURS_TO_MILLISECONDS, 'h'},
                                                                  {MINUTES_TO_MILLISECONDS, 'm'},
                                                                  {1000, 's'}}};
    const bool alone = units == 1;
    std::string text;
    for (const auto& [unit, letter] : all) {
        const int64_t n = ms / unit;
        // Leading zero units don't count towards the limit, but a zero after the first shown unit
        // does: with two units, 3605000 ms gives "1h", not "1h 5s".
        if (n <= 0 && text.empty()) continue;
        if (n > 0) {
            if (!text.empty()) text += ' ';
            text += std::to_string(alone && letter != 's' ? n + 1 : n) + letter;
        }
        ms -= n * unit;
        if (--units <= 0) break;
    }
    // Durations below one second, negative ones included, show as "1s".
    return text.empty() ? "1s" : text;
}

void QXUtility::gc() { trimMemory(); }

double QXUtility::lerpNumber(double a, double b, double t) {
    t = clamp(t, 0, 1);
    return (1 - t) * b + t * a;
}

int32_t QXUtility::getCeilingDivideValue(double dividend, double divider) {
    // 7 / 2 gives 3.5 + 1 = 4.5, cut to 4, while 6 / 2 has no remainder and stays 3.
    return toI32(dividend / divider + (std::fmod(dividend, divider) != 0 ? 1 : 0));
}

int32_t QXUtility::getFloorDivideValue(double dividend, double divider) { return toI32(dividend / divider); }

double QXUtility::roundToPrecision(double number, int32_t digits) {
    const double power = std::pow(10, digits);
    return halfUp(power * number) / power;
}

double QXUtility::roundToNearest(double number, double step) {
    // The outer rounding removes the error of the multiplication: 0.3 with step 0.1 is 3 steps,
    // and 3 * 0.1 is slightly above 0.3.
    return step == 0 ? number : roundToPrecision(halfUp(steps(number, step)) * step, 10);
}

double QXUtility::roundUpToNearest(double number, double step) {
    return step == 0 ? number : std::ceil(steps(number, step)) * step;
}

double QXUtility::roundDownToNearest(double number, double step) {
    // Without steps(), 0.3 / 0.1 would be just below 3 and round down to 2 steps.
    return step == 0 ? number : std::floor(steps(number, step)) * step;
}

uint32_t QXUtility::mRound(uint32_t number, uint32_t multiple) {
    if (multiple == 0) return 0;
    const uint32_t down = number / multiple * multiple;
    // Dividing by 2.0 keeps the half of an odd multiple exact: with multiple 5, 12 is 2 above 10,
    // less than 2.5, and gives 10, while 13 gives 15.
    return number - down >= multiple / 2.0 ? down + multiple : down;
}

std::optional<std::string> QXUtility::getNumberToRomanNumber(uint32_t n) {
    static constexpr std::array romans{"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
    if (n < 1 || n > romans.size()) return std::nullopt;
    return romans[n - 1];
}

double QXUtility::wrapRadianToPNPI(double angle) {
    const double r = remainderOfTurn(angle);
    // 1.5 pi becomes -0.5 pi. The second comparison includes -pi, so half a turn has one form,
    // +pi.
    return r > Pi ? r - 2 * Pi : r <= -Pi ? r + 2 * Pi : r;
}

double QXUtility::wrapRadianTo2PI(double angle) {
    const double r = remainderOfTurn(angle);
    return r < 0 ? r + 2 * Pi : r;
}

double QXUtility::lerpRadian(double a, double b, double t) {
    a = wrapRadianTo2PI(a);
    b = wrapRadianTo2PI(b);
    // If the angles are more than pi apart, the larger one is above pi and is moved one turn down.
    // In degrees, a = 350 and b = 10 become -10 and 10, so t = 0.5 gives 0 and not 180.
    if (std::abs(a - b) > Pi) (a > Pi ? a : b) = wrapRadianToPNPI(a > Pi ? a : b);
    return wrapRadianTo2PI(lerpNumber(a, b, t));
}

double QXUtility::radianDifference(double a, double b) { return std::abs(radianSubtract(a, b)); }

double QXUtility::radianSubtract(double a, double b) {
    // One of the two ranges has no jump between the angles. In degrees, 350 - 10 is 340 in the
    // first and -20 in the second, so -20 is returned. At exactly half a turn the first wins.
    const double whole = wrapRadianTo2PI(a) - wrapRadianTo2PI(b),
                 half = wrapRadianToPNPI(a) - wrapRadianToPNPI(b);
    return std::abs(whole) <= std::abs(half) ? whole : half;
}

double QXUtility::b2PointToLineDistance(glm::dvec2 start, glm::dvec2 end, glm::dvec2 point,
                                        glm::dvec2* projection, bool onSegmentOnly) {
    if (start == end) end += glm::dvec2(1, 1);
    const glm::dvec2 d = end - start, p = point - start;
    // The position of the point's projection along the segment, 0 at the start and 1 at the end.
    // For (0, 0) to (10, 0) and the point (3, 4), u is 0.3, the closest point is (3, 0) and the
    // distance 4.
    const double u = (p.x * d.x + p.y * d.y) / (d.x * d.x + d.y * d.y);
    const bool beside = u <= 0 || u >= 1;
    if (beside && onSegmentOnly) {
        // This is only a placeholder, so callers must check for FAR_AWAY before they use the
        // projection. Points level with either end count as beyond it.
        if (projection) *projection = {0, 0};
        return FAR_AWAY;
    }
    const glm::dvec2 closest = u <= 0 ? start : u >= 1 ? end : start + u * d;
    if (projection) *projection = closest;
    return std::hypot(closest.x - point.x, closest.y - point.y);
}

glm::dvec2 QXUtility::rotatePoint(glm::dvec2 point, double angle) {
    const double c = std::cos(angle), s = std::sin(angle);
    return {point.x * c - point.y * s, point.y * c + point.x * s};
}

Box QXUtility::rotateRectangle(const Box& box, double angle) {
    if (angle == 0 || std::isnan(angle)) return box;
    const double c = std::abs(std::cos(angle)), s = std::abs(std::sin(angle));
    const double width = box.width * c + box.height * s, height = box.width * s + box.height * c;
    // Moves the corner by half the change in size, which keeps the centre: a 4 by 2 box at (0, 0),
    // turned by a quarter, becomes 2 by 4 at (1, -1).
    return {box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height};
}

std::string QXUtility::getUrlForLanguage(const std::string& address) {
    const auto slash = address.rfind('/');
    if (slash == std::string::npos) return address;
    // The second part still begins with the slash: for the language code "de", "a/file" becomes
    // "a/de/file".
    return address.substr(0, slash) + "/" + Texts::current().languageCode() + address.substr(slash);
}

std::string QXUtility::getUrlForLanguageSince1_8_0(const std::string& address) {
    static constexpr std::string_view marker = "#^country^#";
    const auto at = address.find(marker);
    if (at == std::string::npos) return address;
    // Adds the slash itself, so the marker stands directly before the file name. Only the first
    // marker is replaced.
    return std::string(address).replace(at, marker.size(), Texts::current().languageCode() + "/");
}

std::string QXUtility::getAccountPlatformName() {
    return Texts::current().text(rt().app.device() == DeviceKind::Android ? "GOOGLE" : "GAMECENTER");
}
