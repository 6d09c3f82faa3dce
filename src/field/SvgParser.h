#pragma once
#include <array>
#include <string_view>

#include "field/MapLayout.h"

// Reads a map's SVG drawing. A red box defines the origin and the unit. The fill colour of any other shape
// defines its meaning; shapes with an unknown colour are high walls.
struct SvgParser {
    static constexpr std::string_view STANDARD_COLOR = "#FF0000", PROP_COLOR = "#00FF00",
                                      RED_TEAM_COLOR = "#FFFF00", BLUE_TEAM_COLOR = "#FF00FF",
                                      BRUSHWOOD = "#D6ADFF", BRUSHWOOD_POINT = "#5C29FF",
                                      DOMINATION_POINT = "#FFAB00", NORMAL_WALL_COLOR = "#00FFFF",
                                      LOW_WALL_COLOR = "#0000FF", HIGH_WALL_COLOR = "#FFFFFF";

    // Appends to `layout`. Throws Error for a damaged drawing, but keeps what was read before.
    // `curveResolution` is the number of points per curve, including both ends; with 0 or less there are ten
    // for each pixel of the path's stroke width.
    static void parseSVG(std::string_view document, MapLayout& layout, double curveResolution = 2);
};

struct b2Bezier {
    // Returns `resolution` points of a Bezier curve. The last one is exactly the curve's end.
    static Outline parseCurve(const std::array<glm::dvec2, 4>& curve, int resolution);
};

struct Bourke {
    static constexpr int CLOCKWISE = 1, COUNTERCLOCKWISE = -1;

    // Returns the direction of the outline, or 0 if it has as many left turns as right turns.
    static int ClockWise(const Outline& points);
};
