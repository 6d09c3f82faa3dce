/*
 * Turns an SVG map drawing into spawn points, brushwood and wall outlines. Reader first finds the
 * scale box and derives the origin and the ratio from it, because outlineOf() converts coordinates
 * with these two values while it reads them. It then goes through polylines, polygons and paths,
 * splits their text with Tokens, and dispatch() sorts the outlines by fill colour into the layout.
 * Finished outlines pass through generateConvex(), so they are either empty or have at least three
 * points.
 */
#include "field/SvgParser.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "field/MapPhysicalObject.h"
#include "field/NumberList.h"
#include "runtime/base/Error.h"
#include "runtime/base/Xml.h"

namespace {

using Text = std::string_view;

// Shapes with these colours are skipped: the box that defines the scale, and marks that only the battle
// server uses. LIGHT_BOW and LB are places to drive to in the tutorial.
constexpr Text SkippedColors[] = {
    SvgParser::STANDARD_COLOR,
    "#CF3E23",  // TEAM_1_COLOR
    "#3C8DCC",  // TEAM_2_COLOR
    "#002600",  // MY_COLOR
    "#FF9FD2",  // TEAM_PLAYER_COLOR
    "#0016BF",  // ENEMY_2_COLOR
    "#D517E0",  // ROOKIE_FIRST_BATTLE_SELF
    "#EE1DFF",  // ROOKIE_FIRST_BATTLE_ENEMY
    "#24DD19",  // ROOKIE_FIRST_BATTLE_LIGHT_BOW_A
    "#90FF48",  // ROOKIE_FIRST_BATTLE_LIGHT_BOW_B
    "#A9E085",  // ROOKIE_FIRST_BATTLE_LIGHT_BOW_C
    "#451549",  // ROOKIE_SECOND_SELF
    "#9462DD",  // ROOKIE_SECOND_ENEMY_A
    "#5D4ECC",  // ROOKIE_SECOND_ENEMY_B
    "#50CCC0",  // ROOKIE_SECOND_N2O
    "#EDBAB7",  // ROOKIE_SECOND_LB
    "#F2BE45",  // NEW_PROP_COLOR
    "#890202",  // NEW_PROP_COLOR_2
    "#054008",  // LAND_WAR_TEAM_1_COLOR
    "#660000",  // LAND_WAR_TEAM_2_COLOR
    "#996600",  // LAND_WAR_TEAM_3_COLOR
    "#660099",  // LAND_WAR_TEAM_4_COLOR
};
constexpr Text Separators = " \f\n\r\t,", Commands = "MmZzLlHhVvCcSsQqTtAa";

// The numbers of a points list, or the numbers and command letters of path data.
class Tokens {
public:
    // Cuts the text into views, which are valid only as long as the text is. In path data a minus
    // sign or a command letter also ends a number: "M10-5L3" becomes M, 10, -5, L, 3.
    Tokens(Text text, bool isPath) {
        size_t begin = 0;
        const auto cut = [&](size_t end, size_t next) {
            if (end > begin) _tokens.push_back(text.substr(begin, end - begin));
            begin = next;
        };
        for (size_t i = 0; i < text.size(); ++i) {
            if (Separators.find(text[i]) != Text::npos) {
                cut(i, i + 1);
            } else if (isPath && text[i] == '-') {
                cut(i, i);
            } else if (isPath && Commands.find(text[i]) != Text::npos) {
                cut(i, i);
                cut(i + 1, i + 1);
            }
        }
        cut(text.size(), text.size());
    }

    bool done() const { return _next == _tokens.size(); }
    Text take() { return _tokens[_next++]; }
    bool atNumber() const { return !done() && !std::isnan(leadingNumber(_tokens[_next])); }
    double number() {
        if (!atNumber()) throw Error("[SvgParser] a number is missing in an outline");
        return leadingNumber(take());
    }
    glm::dvec2 pair() {
        const double x = number();
        return {x, number()};
    }

private:
    std::vector<Text> _tokens;
    size_t _next = 0;
};

// Returns the points counter-clockwise, or an empty outline for fewer than three.
Outline generateConvex(Outline points) {
    if (points.size() < 3) return {};
    if (Bourke::ClockWise(points) == Bourke::CLOCKWISE) std::ranges::reverse(points);
    return points;
}

struct Bounds {
    glm::dvec2 lower, upper;
    glm::dvec2 centre() const { return (lower + upper) / 2.0; }
};

Bounds getAABB(const Outline& outline) {
    Bounds bounds{outline[0], outline[0]};
    for (const glm::dvec2 point : outline)
        bounds = {glm::min(bounds.lower, point), glm::max(bounds.upper, point)};
    return bounds;
}

// Returns the angle of a spawn triangle, which points away from its shortest edge.
double facing(const Outline& triangle) {
    const glm::dvec2 a = triangle[0], b = triangle[1], c = triangle[2];
    const double ab = glm::distance(a, b), ac = glm::distance(a, c), bc = glm::distance(b, c);
    // The vector runs from the middle of the shortest edge to the opposite corner. For (-1, 0),
    // (1, 0), (0, 4) that edge is ab, and the result is (0, 4).
    const glm::dvec2 way = ab <= ac && ab <= bc ? c - (a + b) / 2.0
                           : ac <= bc           ? b - (a + c) / 2.0
                                                : a - (b + c) / 2.0;
    // 0 is the direction of positive y, and angles grow counter-clockwise: a triangle that points
    // to negative x gives pi / 2.
    return std::atan2(-way.x, way.y);
}

double returnStrokeWidth(Text style) {
    // Drops the first three declarations, so the stroke width has to be the fourth; its name isn't
    // compared. With an empty style, size() - 1 wraps round and adding 1 makes it 0, so nothing is
    // removed.
    for (int i = 0; i < 3; ++i) style.remove_prefix(std::min(style.find(';'), style.size() - 1) + 1);
    return leadingNumber(style.substr(std::min(Text("stroke-width:").size(), style.size())));
}

class Reader {
public:
    Reader(MapLayout& layout, double curveResolution) : _layout(layout), _curveResolution(curveResolution) {}

    void read(const XmlDocument& document) {
        const auto all = [&](const char* name) {
            auto found = document.select_nodes(("//" + std::string(name)).c_str());
            // Document order matters: the first scale box of a kind wins, and spawn points are
            // numbered as they are read.
            found.sort();
            return found;
        };
        const auto polylines = all("polyline"), polygons = all("polygon"), paths = all("path");
        readScale({&paths, &polylines, &polygons});
        for (const auto* elements : {&polylines, &polygons, &paths}) {
            for (const auto& element : *elements) dispatch(element.node());
        }
    }

private:
    static bool isPath(XmlElement element) { return element.name() == Text("path"); }
    static Text data(XmlElement element) {
        return element.attribute(isPath(element) ? "d" : "points").value();
    }
    static Text fill(XmlElement element) { return element.attribute("fill").value(); }

    // _origin is still 0 and _ratio 1 at this point, so outlineOf() returns the drawing's own
    // coordinates.
    void readScale(std::initializer_list<const pugi::xpath_node_set*> kinds) {
        for (const auto* elements : kinds) {
            for (const auto& element : *elements) {
                if (fill(element.node()) != SvgParser::STANDARD_COLOR || data(element.node()).empty())
                    continue;
                const Outline outline = outlineOf(element.node());
                const Bounds box = outline.empty() ? Bounds{} : getAABB(outline);
                // The height is negative because y points down in SVG and up in the layout. A box
                // from (0, 0) to (200, 100) gives the ratio (200, -100) and the origin (-0.5,
                // 0.5), so its corner (200, 0) becomes (0.5, 0.5) and its centre (0, 0).
                _ratio = {box.upper.x - box.lower.x, box.lower.y - box.upper.y};
                if (_ratio.x == 0 || _ratio.y == 0) throw Error("Parse SVG Can't get Standard !");
                _origin = -box.centre() / _ratio;
                return;
            }
        }
        throw Error("Parse SVG Can't get Standard parseFunction == null!");
    }

    void dispatch(XmlElement element) {
        const Text color = fill(element);
        // Comes before the outline is parsed, so a path command that parsePath() rejects can't
        // stop the map from loading when it is in such a mark. The comparison is exact: a colour
        // in lower-case letters isn't found here and ends up as a high wall.
        if (std::ranges::count(SkippedColors, color)) return;
        Outline outline = outlineOf(element);
        // getAABB() and facing() index into the outline without a check of their own.
        if (outline.empty()) return;
        const std::string id = element.attribute("id").value();
        const glm::dvec2 centre = getAABB(outline).centre();
        const auto mark = [&](std::vector<SpawnPoint>& points, std::string name) -> SpawnPoint& {
            return points.emplace_back(SpawnPoint{.name = std::move(name), .position = centre});
        };
        if (color == SvgParser::RED_TEAM_COLOR || color == SvgParser::BLUE_TEAM_COLOR) {
            auto& points = _layout.playerSpawnPoints;
            SpawnPoint& point = mark(points, "PlayerSpawnPoint_" + std::to_string(points.size()));
            point.team = color == SvgParser::RED_TEAM_COLOR ? SpawnPoint::RED_TEAM : SpawnPoint::BLUE_TEAM;
            point.angle = facing(outline);
        } else if (color == SvgParser::PROP_COLOR) {
            mark(_layout.propSpawnPoints,
                 "PropsSpawnPoint_" + std::to_string(_layout.propSpawnPoints.size()));
        } else if (color == SvgParser::BRUSHWOOD_POINT) {
            mark(_layout.brushwoodPoints, id);
        } else if (color == SvgParser::DOMINATION_POINT) {
            mark(_layout.dominationPoints, id);
        } else if (color == SvgParser::BRUSHWOOD) {
            _layout.svgBrushwoodObjects.push_back({std::move(outline), {id}});
        } else {
            const char* type = color == SvgParser::NORMAL_WALL_COLOR ? MapPhysicalObject::NORMAL_WALL_DEF
                               : color == SvgParser::LOW_WALL_COLOR  ? MapPhysicalObject::LOW_WALL_DEF
                                                                     : MapPhysicalObject::HIGH_WALL_DEF;
            _layout.svgPhysicalObjects.push_back({std::move(outline), type});
        }
    }

    Outline outlineOf(XmlElement element) {
        if (!isPath(element)) return parsePolyline(data(element));
        // A stroke width of 3 gives 30 points per curve. If no width can be read, the value is
        // NaN, which fails the comparison below and leaves 2 points.
        const double wanted = _curveResolution > 0
                                  ? _curveResolution
                                  : std::round(returnStrokeWidth(element.attribute("style").value()) * 10);
        // With fewer than two points a curve would lose its end.
        return parsePath(data(element), wanted >= 2 ? int(std::min(wanted, 1000.0)) : 2);
    }

    Outline parsePolyline(Text points) const {
        Outline outline;
        for (Tokens tokens(points, false); !tokens.done();)
            outline.push_back(_origin + tokens.pair() / _ratio);
        return generateConvex(std::move(outline));
    }

    Outline parsePath(Text path, int resolution) {
        Tokens tokens(path, true);
        Outline outline, result;
        // The drawing's point (0, 0) lies at _origin, so a relative first command starts from
        // there.
        glm::dvec2 pen = _origin, control = pen;
        bool afterCurve = false;
        const auto dropClosingPoint = [&] {
            if (outline.size() >= 3 && outline.back() == outline.front()) outline.pop_back();
        };
        while (!tokens.done()) {
            const Text token = tokens.take();
            if (token.size() != 1 || Commands.find(token[0]) == Text::npos) continue;
            const bool relative = token[0] >= 'a';
            const char command = relative ? char(token[0] - 'a' + 'A') : token[0];
            // Relative values are offsets, so they are only divided by the ratio; absolute ones
            // are also moved by the origin.
            const auto point = [&] { return (relative ? pen : _origin) + tokens.pair() / _ratio; };
            switch (command) {
                case 'M':
                    // Only one outline is returned, so a new sub-path replaces the one before. The
                    // single point that Z leaves behind is too short to do so.
                    if (outline.size() >= 2) result = generateConvex(outline);
                    outline = {pen = point()};
                    [[fallthrough]];
                case 'L':
                    while (tokens.atNumber()) outline.push_back(pen = point());
                    break;
                case 'H':
                case 'V': {
                    const int axis = command == 'V';
                    // Several numbers in a row move the pen along the same line, so only the end
                    // becomes a corner.
                    do {
                        pen[axis] = (relative ? pen : _origin)[axis] + tokens.number() / _ratio[axis];
                    } while (tokens.atNumber());
                    outline.push_back(pen);
                    break;
                }
                case 'C':
                case 'S':
                    for (; tokens.atNumber(); afterCurve = true) {
                        // S mirrors the last control point at the pen: with the pen at (4, 0) and
                        // the control point at (3, 1), the result is (5, -1). If no curve came
                        // before, the pen itself is used. This has to happen before `control` is
                        // overwritten.
                        const glm::dvec2 first = command == 'C' ? point()
                                                 : afterCurve   ? 2.0 * pen - control
                                                                : pen;
                        control = point();
                        const Outline curve =
                            b2Bezier::parseCurve({pen, first, control, point()}, resolution);
                        if ((_curvePoints += curve.size()) > MaxCurvePoints)
                            throw Error("[SvgParser] the map has too many curves");
                        // The curve starts at the pen, where the last command ended, so its first
                        // point is left out.
                        outline.insert(outline.end(), curve.begin() + 1, curve.end());
                        pen = curve.back();
                    }
                    break;
                case 'Z':
                    if (outline.size() >= 3) {
                        dropClosingPoint();
                        result = generateConvex(outline);
                    }
                    // A command that follows without an M goes on from the start of the closed
                    // outline.
                    if (!outline.empty()) pen = outline.front();
                    outline = {pen};
                    break;
                default:
                    throw Error("TODO: Unimplemented path command: " + std::string(token));
            }
            afterCurve = command == 'C' || command == 'S';
        }
        dropClosingPoint();
        // An outline that was not closed with Z counts too; if it is too short, the one saved by Z
        // or M is returned.
        return outline.size() >= 3 ? generateConvex(outline) : result;
    }

    MapLayout& _layout;
    // Limits the memory that a damaged file can use: a few letters define a curve with up to 1000 points.
    static constexpr size_t MaxCurvePoints = 200'000;
    size_t _curvePoints = 0;
    double _curveResolution;
    glm::dvec2 _origin{0, 0}, _ratio{1, 1};
};

struct Turns {
    int left = 0, right = 0;
};

// Counts corners, whatever their angle; the modulo closes the outline. Points in a straight line
// give z = 0 and count for neither side. The square (0, 0), (1, 0), (1, 1), (0, 1) has four left
// turns, so it is counter-clockwise.
Turns turnsOf(const Outline& points) {
    Turns turns;
    const size_t n = points.size();
    for (size_t i = 0; n >= 3 && i < n; ++i) {
        const glm::dvec2 in = points[(i + 1) % n] - points[i],
                         out = points[(i + 2) % n] - points[(i + 1) % n];
        const double z = in.x * out.y - in.y * out.x;
        turns.left += z > 0;
        turns.right += z < 0;
    }
    return turns;
}

}  // namespace

// Each call uses a new Reader, so neither the scale nor the count of curve points carries over.
// The XML document lives until read() returns; views into its text are invalid after that.
void SvgParser::parseSVG(std::string_view document, MapLayout& layout, double curveResolution) {
    Reader(layout, curveResolution).read(parseXml(document));
}

Outline b2Bezier::parseCurve(const std::array<glm::dvec2, 4>& curve, int resolution) {
    Outline points;
    // With a resolution of 4, t is 0, 0.25 and 0.5, and the fourth point is the end. With 2 the
    // curve becomes a straight line.
    for (int k = 0; k + 1 < resolution; ++k) {
        const double t = double(k) / resolution, u = 1 - t;
        points.push_back(u * u * u * curve[0] + 3 * u * u * t * curve[1] + 3 * u * t * t * curve[2] +
                         t * t * t * curve[3]);
    }
    if (resolution > 0) points.push_back(curve[3]);
    return points;
}

int Bourke::ClockWise(const Outline& points) {
    const auto [left, right] = turnsOf(points);
    return left > right ? COUNTERCLOCKWISE : left < right ? CLOCKWISE : 0;
}
