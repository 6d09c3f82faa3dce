/*
 * Checks that a drawing is read into map outlines, spawn points and bushes, and that damaged
 * drawings raise an Error. Each drawing is built from small pieces of SVG around a red box that
 * sets the scale, and the outlines are compared as text. The cases cover the path commands, the
 * flattening of curves, the meaning of fill colours and the limit on the size of an outline.
 */
#include "field/SvgParser.h"

#include <gtest/gtest.h>

#include <numbers>

#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"

namespace {

// The red box defines the map's coordinates: its centre is (0, 0), and its width and height are 1. So the
// drawing's (100, 200) is (0, 0) on the map, and (110, 180) is (1, 1).
const std::string Box = R"(<g><polygon fill="#FF0000" points="95,190 105,190 105,210 95,210"/></g>)";

MapLayout read(const std::string& shapes, double resolution = 2) {
    MapLayout layout;
    SvgParser::parseSVG(R"(<svg xmlns="http://www.w3.org/2000/svg">)" + shapes + "</svg>", layout,
                        resolution);
    return layout;
}

// Rounds to thousandths, so that small errors of calculation do not show in the text.
std::string text(const Outline& outline) {
    std::string out;
    for (const glm::dvec2 p : outline)
        out +=
            numberText(std::round(p.x * 1000) / 1000) + "," + numberText(std::round(p.y * 1000) / 1000) + " ";
    return out;
}

TEST(SvgParser, ReadsEveryPathCommandIntoACounterClockwiseOutline) {
    // In these paths a minus sign can end one number and begin the next, as in 10-0. A clockwise
    // outline is reversed, so the second case starts with the last corner before the closing
    // point. When a path has two closed parts, as in the last case, the second one is kept.
    const std::pair<const char*, const char*> cases[] = {
        {"M100,200 L110,200 110,180z", "0,0 1,0 1,1 "},
        {"M100,200 110,180 110,200 100,200", "1,0 1,1 0,0 "},  // clockwise, and closed explicitly
        {"m100,200l10-0 0-20h-4-6Z", "0,0 1,0 1,1 0,1 "},
        {"M100 200\tH105 1.2e2\nV160v20H100z", "0,0 2,0 2,2 2,1 0,1 "},
        {"M100,200c5,9 9,9 10,0s9-9 0-20C1,2 3,4 100,180z", "0,0 1,0 1,1 0,1 "},  // curves become lines
        {"M0,0 9,0 9,9z M100,200 110,200 110,180z", "0,0 1,0 1,1 "},
    };
    for (const auto& [path, outline] : cases)
        EXPECT_EQ(text(read(Box + "<path d='" + path + "'/>").svgPhysicalObjects.at(0).outline), outline)
            << path;

    // The first control point of the second curve mirrors the last one of the first curve.
    const std::string curves =
        "<path style='a:1;b:2;c:3;stroke-width:0.3px' d='M100,200C100,254 127,254 127,200S100,146 100,200'/>";
    // Each curve adds its point at t = 1/3 and its end. For the first curve that point is 7 right
    // and 36 down in the drawing, which the box turns into 0.7 and -1.8. Resolutions 3 and 0 give
    // the same outline.
    const char* const flattened = "0,0 0.7,-1.8 2.7,0 2,1.8 ";
    EXPECT_EQ(text(read(Box + curves, 3).svgPhysicalObjects.at(0).outline), flattened);
    EXPECT_EQ(text(read(Box + curves, 0).svgPhysicalObjects.at(0).outline), flattened);
}

TEST(SvgParser, TellsShapesApartByTheirExactFill) {
    const auto shape = [](const char* fill, const char* points = "100,200 120,200 120,160") {
        return std::string("<polygon id='7' fill='") + fill + "' points='" + points + "'/>";
    };
    // The lower-case #ff0000 is not taken for the red box, which stands further on in the drawing.
    const MapLayout layout =
        read("<path fill='#0000FF' d='M0,0 9,0 9,9z'/>" + shape("#00FFFF") + shape("#ff0000") +
             shape("#054008") + Box + shape("#FFFFFF", "1,2 3,4") + shape("#00FF00") + shape("#D6ADFF") +
             shape("#5C29FF") + shape("#FFAB00") + shape("#FFFF00", "95,200 105,200 100,140") +
             shape("#FF00FF", "130,200 100,190 100,210"));
    std::string walls;
    for (const auto& wall : layout.svgPhysicalObjects) walls += wall.userData + ";";
    EXPECT_EQ(walls, "Normal Wall;High Wall;Low Wall;");  // paths come after other shapes
    EXPECT_EQ(layout.propSpawnPoints.at(0).name, "PropsSpawnPoint_0");
    // This is the centre of the triangle's bounds, not the mean of its corners, which would be
    // (1.333, 0.667).
    EXPECT_EQ(layout.propSpawnPoints.at(0).position, glm::dvec2(1, 1));
    EXPECT_EQ(layout.svgBrushwoodObjects.at(0).userData.id, layout.brushwoodPoints.at(0).name);
    EXPECT_EQ(layout.dominationPoints.at(0).name, "7");
    const SpawnPoint &up = layout.playerSpawnPoints.at(0), &right = layout.playerSpawnPoints.at(1);
    EXPECT_EQ(std::tuple(up.team, right.team, right.name), std::tuple(1u, 2u, "PlayerSpawnPoint_1"));
    // The long tip gives the direction, wherever it stands in the list of points: up is 0, and
    // right is a quarter turn clockwise.
    EXPECT_NEAR(up.angle, 0, 1e-9);
    EXPECT_NEAR(right.angle, -std::numbers::pi / 2, 1e-9);
}

TEST(SvgParser, RefusesADamagedDrawing) {
    // In order: no red box, a red box without height, a command that is not supported, a curve
    // with four of its six numbers, and a point without its y.
    const std::pair<std::string, const char*> cases[] = {
        {"<polygon points='0,0 1,0 1,1'/>", "Parse SVG Can't get Standard parseFunction == null!"},
        {"<polygon fill='#FF0000' points='0,0 1,0 2,0'/>", "Parse SVG Can't get Standard !"},
        {Box + "<path d='M0,0q1,1 2,2'/>", "TODO: Unimplemented path command: q"},
        {Box + "<path d='M0,0c1,1 2,2z'/>", "[SvgParser] a number is missing in an outline"},
        {Box + "<polyline points='0,0 1,1 2'/>", "[SvgParser] a number is missing in an outline"},
    };
    for (const auto& [shapes, message] : cases) {
        try {
            read(shapes);
            ADD_FAILURE() << shapes;
        } catch (const Error& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST(SvgParser, RefusesAMapOfMillionsOfPoints) {
    std::string curves;
    // At a resolution of 1000, a thousand curves would multiply into a huge outline.
    for (int i = 0; i < 1000; ++i) curves += "s1 1 2 2";
    EXPECT_THROW(read(Box + "<path d='M0 0" + curves + "'/>", 1000), Error);
}

}  // namespace
