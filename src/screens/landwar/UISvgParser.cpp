/*
 * Turns the polyline, polygon and path elements of an SVG drawing into command and coordinate
 * lists for Shape. The parser gathers the elements and gives each to parserPath or parserPolygon,
 * which split the attribute text with numeralsOf and draw through the methods of SvgDrawerInfo.
 * These append to the same two lists and move the pen, from which relative commands and arcs
 * start, so segments have to be added in drawing order. The centre is computed last, from the
 * finished points.
 */
#include "screens/landwar/UISvgParser.h"

#include <charconv>

#include <glm/glm.hpp>

#include "runtime/base/Error.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Shape.h"

using glm::dvec2;

namespace {

// Keeps the spelling beside the value because segment tests the flags of an arc by their text. The
// text is a view into the attribute, so it must not outlive the document.
struct Numeral {
    std::string_view text;
    double value;
};

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// Splits a text into its numbers. A sign or a second decimal point begins the next number: "10-5", "1.5.5".
std::vector<Numeral> numeralsOf(std::string_view text) {
    std::vector<Numeral> numerals;
    for (size_t at = 0; at < text.size();) {
        // The sign is skipped by hand, since from_chars rejects a leading plus. In "10-5" the
        // first pass stops at the minus and yields 10; the second starts on the minus and yields
        // -5.
        const size_t digits = at + (text[at] == '+' || text[at] == '-');
        double value = 0;
        // Checks for a digit first, since from_chars also accepts "inf" and "nan".
        if (digits < text.size() && std::string_view("0123456789.").find(text[digits]) != text.npos) {
            const auto [end, error] = std::from_chars(text.data() + digits, text.data() + text.size(), value);
            // A value such as 1e999 stops the parsing instead of being dropped, which would shift
            // the numbers after it.
            if (error == std::errc::result_out_of_range)
                throw Error("[UISvgParser] a number is out of range");
            if (error == std::errc()) {
                // Measured from `at`, not from `digits`, so that the sign is part of the text and
                // is stepped over as well.
                const size_t length = end - text.data() - at;
                numerals.push_back({text.substr(at, length), text[at] == '-' ? -value : value});
                at += length;
                continue;
            }
        }
        // Reached for separators, and for a sign or point without a digit: one character is
        // skipped and the search goes on.
        ++at;
    }
    return numerals;
}

// The last point becomes the pen, so `points` must not be empty. Control points come before the
// end point: a QuadTo adds four numbers to pathData.
void append(SvgDrawerInfo& info, Shape::Command command, std::initializer_list<dvec2> points) {
    info.commands.push_back(command);
    for (const dvec2 point : points) info.pathData.insert(info.pathData.end(), {point.x, point.y});
    info.pen = *(points.end() - 1);
}

// Rotates about the origin: (1, 0) turned by 90 degrees becomes (0, 1).
dvec2 turned(dvec2 p, double radians) {
    return {p.x * std::cos(radians) - p.y * std::sin(radians),
            p.x * std::sin(radians) + p.y * std::cos(radians)};
}

// Carries what one command leaves to the next within a single path, so every path needs a parser
// of its own.
class PathParser {
public:
    explicit PathParser(SvgDrawerInfo& info) : _info(info) {}

    // Runs one command letter with all its numbers. Counts is parallel to Kinds and tells how many
    // numbers a segment takes; a multiple repeats the command, so "L1 2 3 4" draws two lines. Z
    // has to leave before the remainder is taken, as its count is 0.
    void command(char letter, const std::vector<Numeral>& numerals) {
        constexpr std::string_view Kinds = "ZHVMLTQSCA";
        constexpr size_t Counts[]{0, 1, 1, 2, 2, 2, 4, 4, 6, 7};
        const bool relative = letter >= 'a';
        char kind = relative ? char(letter - 'a' + 'A') : letter;
        if (Kinds.find(kind) == Kinds.npos)
            return logLine(std::string("Invalid PathCommand type: ") + letter);
        if (kind == 'Z') return close();
        const size_t count = Counts[Kinds.find(kind)];
        if (numerals.size() % count)
            throw Error("[UISvgParser] the path " + _info.id + " has a command with too few numbers");
        for (size_t at = 0; at < numerals.size(); at += count) {
            // The pen is read anew for each group, so relative groups build on each other: "l5 0 5
            // 0" from (0, 0) ends at (10, 0).
            segment(kind, relative ? _info.pen : dvec2(0), &numerals[at]);
            if (kind == 'M') kind = 'L';
        }
    }

private:
    void close() {
        if (!_first) throw Error("[UISvgParser] the path " + _info.id + " is closed before its first point");
        // Draws the closing edge as an ordinary line, which also puts the pen back at the start
        // for a relative command that follows.
        _info.lineTo(*_first);
        _lastKind = 'Z';
    }

    // `origin` is the pen for relative commands and (0, 0) for absolute ones. `n` must point to as
    // many numbers as Counts gives for the kind.
    void segment(char kind, dvec2 origin, const Numeral* n) {
        const auto point = [&](size_t i) { return origin + dvec2(n[i].value, n[i + 1].value); };
        const dvec2 pen = _info.pen;
        const char before = std::exchange(_lastKind, kind);
        // A smooth curve continues the previous one by mirroring its control point at the pen: pen
        // (10, 0) and control (8, 3) give (12, -3). After a command of another family the pen
        // itself is used.
        const auto mirroredAfter = [&](char a, char b) {
            return before == a || before == b ? 2.0 * pen - _control : pen;
        };
        switch (kind) {
            case 'M':
                return _info.moveTo(_first.emplace(point(0)));
            case 'L':
                return _info.lineTo(point(0));
            case 'H':
                return _info.lineTo({origin.x + n[0].value, pen.y});
            case 'V':
                return _info.lineTo({pen.x, origin.y + n[0].value});
            case 'Q':
                return _info.curveTo(_control = point(0), point(2));
            case 'T':
                // The mirrored point is stored too, so that a further T can mirror it in turn.
                return _info.curveTo(_control = mirroredAfter('Q', 'T'), point(0));
            case 'C':
                return _info.cubicCurveTo(point(0), _control = point(2), point(4));
            case 'S': {
                const dvec2 first = mirroredAfter('C', 'S');
                return _info.cubicCurveTo(first, _control = point(0), point(2));
            }
            default:
                _info.arcTo({n[0].value, n[1].value}, n[2].value, n[3].text != "0", n[4].text != "0",
                            point(5));
        }
    }

    SvgDrawerInfo& _info;
    std::optional<dvec2> _first;  // start of the subpath
    dvec2 _control{0};            // control point of the last curve
    char _lastKind = 0;
};

// Collects the elements called `name` at any depth. Ignores elements of other XML namespaces.
void gather(const XmlElement& parent, std::string_view name, const char* wanted, const char* inScope,
            std::vector<XmlElement>& found) {
    // An element without its own xmlns inherits that of its nearest ancestor that has one, so the
    // namespace is passed down with the recursion.
    for (const XmlElement& element : parent.children()) {
        const char* space = element.attribute("xmlns").as_string(inScope);
        if (name == element.name() && std::string_view(space) == wanted) found.push_back(element);
        gather(element, name, wanted, space, found);
    }
}

}  // namespace

void SvgDrawerInfo::moveTo(dvec2 to) { append(*this, Shape::MoveTo, {to}); }
void SvgDrawerInfo::lineTo(dvec2 to) { append(*this, Shape::LineTo, {to}); }
void SvgDrawerInfo::curveTo(dvec2 control, dvec2 to) { append(*this, Shape::QuadTo, {control, to}); }
void SvgDrawerInfo::cubicCurveTo(dvec2 control1, dvec2 control2, dvec2 to) {
    append(*this, Shape::CubicTo, {control1, control2, to});
}

// Approximates the arc with quadratic curves of at most 45 degrees.
void SvgDrawerInfo::arcTo(dvec2 radii, double degrees, bool largeArc, bool sweep, dvec2 to) {
    if (radii.x == 0 || radii.y == 0) return lineTo(to);
    // With equal ends `half` would be zero, and the division by `squared` below would fail.
    if (to == pen) return;
    // In coordinates where the ellipse is the unit circle, `half` is the vector from the middle of the chord
    // to the pen.
    const double rotation = glm::radians(degrees);
    radii = glm::abs(radii);
    dvec2 half = turned((pen - to) / 2.0, -rotation) / radii;
    // Radii too small to span the chord are enlarged until they just do: a chord of 10 with radii
    // of 3 gives an excess of 5/3 and radii of 5.
    if (const double excess = glm::length(half); excess > 1) radii *= excess, half /= excess;
    const double squared = glm::dot(half, half);
    // The centre lies at a right angle to the chord, on the side that the two flags select. A
    // `half` of length 0.6 gives an offset of length 0.8; max keeps rounding from producing the
    // root of a negative number.
    const dvec2 offset = (largeArc == sweep ? -1 : 1) * std::sqrt(std::max((1 - squared) / squared, 0.0)) *
                         dvec2(half.y, -half.x);
    const dvec2 centre = (pen + to) / 2.0 + turned(offset * radii, rotation), u = half - offset,
                v = -half - offset;

    double extent = glm::degrees(std::atan2(u.x * v.y - u.y * v.x, glm::dot(u, v)));
    // atan2 yields at most half a turn either way. A full turn is added where the sign contradicts
    // the sweep: -90 becomes 270.
    if (sweep ? extent < 0 : extent > 0) extent += sweep ? 360 : -360;
    if (!std::isfinite(extent + centre.x + centre.y))
        throw Error("[UISvgParser] an arc of " + id + " is not finite");
    // The small deduction keeps rounding from adding a piece: 90.0000001 degrees still gives two.
    const int pieces = static_cast<int>(std::ceil(std::abs(extent) / 45 - 1e-6));
    const auto at = [&](double angle) {
        return turned(radii * dvec2(std::cos(angle), std::sin(angle)), rotation);
    };
    for (int piece = 1; piece <= pieces; ++piece) {
        const double step = glm::radians(extent) / pieces, angle = std::atan2(u.y, u.x) + piece * step;
        // The control point is where the tangents at both ends of the piece meet, which is at its
        // middle angle and 1 / cos(step / 2) radii out: about 1.082 for 45 degrees.
        curveTo(centre + at(angle - step / 2) / std::cos(step / 2), centre + at(angle));
    }
}

void SvgDrawerInfo::createCenterPoint() {
    dvec2 low(UINT32_MAX), high(0);
    for (size_t i = 0; i + 1 < pathData.size(); i += 2) {
        const dvec2 point(pathData[i], pathData[i + 1]);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    center_point = low + (high - low) / 2.0;
}

std::vector<SvgDrawerInfo> UISvgParser::parser(const XmlElement& document) {
    // Skips a declaration or comments before the root element, whose namespace decides which
    // elements count.
    const XmlElement root =
        document.find_child([](const XmlElement& node) { return node.type() == pugi::node_element; });
    std::vector<SvgDrawerInfo> outlines;
    for (const std::string_view name : {"polyline", "polygon", "path"}) {
        std::vector<XmlElement> elements;
        gather(document, name, root.attribute("xmlns").value(), "", elements);
        for (const XmlElement& element : elements)
            outlines.push_back(name == "path" ? parserPath(element) : parserPolygon(element));
    }
    return outlines;
}

SvgDrawerInfo UISvgParser::parserPolygon(const XmlElement& element) {
    SvgDrawerInfo info{element.attribute("id").value()};
    const auto numerals = numeralsOf(element.attribute("points").value());
    // Needs more than one point's numbers; otherwise the outline stays without commands. A last
    // number without a partner is ignored.
    if (numerals.size() > 2) {
        const dvec2 first(numerals[0].value, numerals[1].value);
        info.moveTo(first);
        for (size_t i = 2; i + 1 < numerals.size(); i += 2)
            info.lineTo({numerals[i].value, numerals[i + 1].value});
        info.lineTo(first);
    }
    info.createCenterPoint();
    return info;
}

SvgDrawerInfo UISvgParser::parserPath(const XmlElement& element) {
    SvgDrawerInfo info{element.attribute("id").value()};
    PathParser path(info);
    const std::string_view data = element.attribute("d").value();
    // A capital E ends the numbers of a command, but is not a command itself. A small e is an exponent.
    const auto nextLetter = [&](auto from) {
        return std::find_if(from, data.end(), [](char c) { return isLetter(c) && c != 'e'; });
    };
    // Each command reaches up to the next letter: "M0 0L5 5" runs M with "0 0", then L with "5 5".
    // Text before the first letter is ignored.
    for (auto letter = nextLetter(data.begin()); letter != data.end();) {
        const auto end = nextLetter(letter + 1);
        if (*letter != 'E') path.command(*letter, numeralsOf({letter + 1, end}));
        letter = end;
    }
    info.createCenterPoint();
    return info;
}
