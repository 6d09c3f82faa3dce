#pragma once
#include <string>
#include <vector>

#include <glm/vec2.hpp>

namespace pugi {
class xml_node;
}

// An outline in the drawing's own units, in the format of Shape::path.
struct SvgDrawerInfo {
    std::string id;
    std::vector<int> commands;  // Shape::Command
    std::vector<double> pathData;
    glm::dvec2 pen{0};
    glm::dvec2 center_point{0};  // the centre of the bounding box of all points, including control points

    void moveTo(glm::dvec2 to);
    void lineTo(glm::dvec2 to);
    void curveTo(glm::dvec2 control, glm::dvec2 to);
    void cubicCurveTo(glm::dvec2 control1, glm::dvec2 control2, glm::dvec2 to);
    void arcTo(glm::dvec2 radii, double degrees, bool largeArc, bool sweep, glm::dvec2 to);
    void createCenterPoint();
};

// Reads the outlines of an SVG drawing. Throws Error if path data is incomplete, or closes a path that has
// not begun.
struct UISvgParser {
    // Returns all polylines, then all polygons, then all paths.
    static std::vector<SvgDrawerInfo> parser(const pugi::xml_node& document);
    static SvgDrawerInfo parserPolygon(const pugi::xml_node& element);  // closes polylines, too
    static SvgDrawerInfo parserPath(const pugi::xml_node& element);
};
