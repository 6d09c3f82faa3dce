/*
 * Checks how UISvgParser turns SVG elements into outlines of commands and coordinates. Short
 * documents are wrapped around one element, parsed, and written back as text, so that a whole
 * outline can be compared with one string.
 */
#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "runtime/base/Xml.h"
#include "screens/landwar/UISvgParser.h"

namespace {

SvgDrawerInfo outlineOf(const std::string& element) {
    return UISvgParser::parser(parseXml("<svg>" + element + "</svg>")).at(0);
}
SvgDrawerInfo pathOf(const std::string& data) { return outlineOf("<path d='" + data + "'/>"); }

// Returns the path as "M 1 2 L 3 4", with two decimals.
std::string written(const SvgDrawerInfo& outline) {
    std::ostringstream text;
    auto number = outline.pathData.begin();
    for (const int command : outline.commands) {
        // Commands are numbers from 1 to 4 that index this string: 1 is M, 2 is L, 3 is Q and 4 is
        // C.
        text << ' ' << " MLQC"[command];
        // M and L take one point, Q two and C three: command 4 gives 2 * 3 = 6 numbers. Adding 0.0
        // turns a rounded -0 into 0.
        for (int i = 0; i < 2 * std::max(command - 1, 1); ++i)
            text << ' ' << std::round(*number++ * 100) / 100 + 0.0;
    }
    return text.str().erase(0, 1);
}

TEST(UISvgParser, ReadsEveryCommandOfAPath) {
    // Relative and shortened commands become absolute M, L, Q and C. After Q1 2 2 0, T mirrors the
    // control point (1, 2) at (2, 0), which gives (3, -2). Unknown letters, such as E and X here,
    // are skipped with their numbers. Arcs become one Q for every 45 degrees, and radii too small
    // for the distance are enlarged.
    const std::pair<const char*, const char*> cases[]{
        {"m1,2 3,4 5,6z l1 1", "M 1 2 L 4 6 L 9 12 L 1 2 L 2 3"},
        {"M1.5.5L10-5 +1e2,-2e-1", "M 1.5 0.5 L 10 -5 L 100 -0.2"},
        {"M1 1H5h2V3v4L", "M 1 1 L 5 1 L 7 1 L 7 3 L 7 7"},
        {"M0 0L1 2E3 4L5 6X7 8 9L0 1", "M 0 0 L 1 2 L 5 6 L 0 1"},
        {"M0 0Q1 2 2 0T4 0t2 0", "M 0 0 Q 1 2 2 0 Q 3 -2 4 0 Q 5 2 6 0"},
        {"M0 0c0 1 2 1 2 0s2 -1 2 0T6 0", "M 0 0 C 0 1 2 1 2 0 C 2 -1 4 -1 4 0 Q 4 0 6 0"},
        {"M0 0Q1 1 2 0S3 1 4 0zS1 1 2 2", "M 0 0 Q 1 1 2 0 C 2 0 3 1 4 0 L 0 0 C 0 0 1 1 2 2"},
        {"M10 0A10 10 0 0 1 0 10", "M 10 0 Q 10 4.14 7.07 7.07 Q 4.14 10 0 10"},
        {"M10 0a10 10 0 0 0 -10 10", "M 10 0 Q 5.86 0 2.93 2.93 Q 0 5.86 0 10"},
        {"M0 20A20 10 90 0 1 -10 0", "M 0 20 Q -4.14 20 -7.07 14.14 Q -10 8.28 -10 0"},
        {"M0 0A1 1 0 0 0.0 20 0",
         "M 0 0 Q 0 -4.14 2.93 -7.07 Q 5.86 -10 10 -10 Q 14.14 -10 17.07 -7.07 Q 20 -4.14 20 0"},
        {"M1 1A0 5 0 0 0 3 3A5 5 0 0 0 3 3", "M 1 1 L 3 3"},
    };
    for (const auto& [data, drawn] : cases) EXPECT_EQ(written(pathOf(data)), drawn) << data;
    EXPECT_EQ(pathOf("M10 0A10 10 0 1 0 0 10").commands.size(), 7u)
        << "three quarters of a circle must become six curves";
    // The box around (2, 2), (4, 10) and (6, 2) has its centre at (4, 6).
    EXPECT_EQ(pathOf("M2 2Q4 10 6 2").center_point, glm::dvec2(4, 6))
        << "control points must count for the centre";
    for (const char* broken : {"M1 2 3", "z", "M0 0C1 2 3 4", "M1e999 0"})
        EXPECT_THROW(pathOf(broken), Error) << broken;
}

TEST(UISvgParser, ClosesListsOfPointsAndOrdersTheKinds) {
    // The 5 has no partner and is dropped.
    EXPECT_EQ(written(outlineOf("<polyline points='1,2 3E1\n4 5'/>")), "M 1 2 L 30 4 L 1 2");
    EXPECT_EQ(written(outlineOf("<polygon points='1 2 inf nan'/>")), "");

    // Polylines come first, then polygons, then paths, and nested groups count. Elements of other
    // namespaces are left out.
    std::string ids;
    for (const auto& outline : UISvgParser::parser(parseXml(
             "<svg xmlns='svg'><path id='d'/><g><polygon id='b'/><polyline id='a'/></g><polygon id='c'/>"
             "<g xmlns='other'><path id='x'/></g><o:path id='y'/></svg>")))
        ids += outline.id;
    EXPECT_EQ(ids, "abcd");
}

}  // namespace
