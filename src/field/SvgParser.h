#pragma once
#include <array>
#include <string_view>

#include "field/MapLayout.h"

// Reads the drawing of a map. A red box gives the origin and the unit; every other shape means something by
// its fill, and is a high wall when the fill means nothing else.
struct SvgParser {
    static constexpr std::string_view STANDARD_COLOR = "#FF0000", PROP_COLOR = "#00FF00",
                                      RED_TEAM_COLOR = "#FFFF00", BLUE_TEAM_COLOR = "#FF00FF",
                                      BRUSHWOOD = "#D6ADFF", BRUSHWOOD_POINT = "#5C29FF",
                                      DOMINATION_POINT = "#FFAB00", NORMAL_WALL_COLOR = "#00FFFF",
                                      LOW_WALL_COLOR = "#0000FF", HIGH_WALL_COLOR = "#FFFFFF";

    // Appends to the layout. Throws Error for a damaged drawing; what was read until then stays. A curve
    // becomes so many points, its ends included; with 0 or less, ten for each pixel of its path's stroke.
    static void parseSVG(std::string_view document, MapLayout& layout, double curveResolution = 2);
};

struct b2Bezier {
    // The points at t = k / resolution, the last of them replaced by the curve's end.
    static Outline parseCurve(const std::array<glm::dvec2, 4>& curve, int resolution);
};

struct Bourke {
    static constexpr int CLOCKWISE = 1, COUNTERCLOCKWISE = -1;

    // 0 where the turns do not decide.
    static int ClockWise(const Outline& points);
};
