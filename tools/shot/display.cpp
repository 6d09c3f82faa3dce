/*
 * Draws two test pictures for vector shapes: nested masks, and a map of irregular polygons. Both
 * are laid out for a height of 720 and scaled to the height of the shot. The masks cut striped
 * groups made by bars(), with clip() tying each mask to its group. The map takes its grid points
 * from corner() and bends the sides between them with border(); both depend only on their
 * arguments, so the picture is the same in each run.
 */
#include "runtime/display/Display.h"
#include "Shot.h"

namespace {

Ref<Shape> plate(double x, double y, double width, double height, uint32_t rgb) {
    auto shape = make<Shape>();
    shape->beginFill(rgb);
    shape->rect(x, y, width, height);
    shape->endFill();
    return shape;
}

// Diagonal bars, which show where a mask cuts.
Ref<NodeGroup> bars(double width, double height, uint32_t light, uint32_t dark) {
    auto group = make<NodeGroup>();
    group->add(plate(0, 0, width, height, dark));
    auto lines = make<Shape>();
    lines->line(10, light);
    // Starts one height to the left, since each bar leans that far to the right on its way up;
    // otherwise the upper left corner would stay dark. A group of 420 x 96 gets 22 bars, from x =
    // -96 to 408.
    for (double x = -height; x < width; x += 24) {
        lines->moveTo(x, height);
        lines->lineTo(x + height, 0);
    }
    group->add(lines);
    return group;
}

void clip(const Ref<NodeGroup>& group, const Ref<Shape>& mask) {
    group->setMask(mask);
    // As a child of the group, the mask shares its position and rotation, so its coordinates are
    // those of the group.
    group->add(mask);
}

}  // namespace

// Shapes that are cut by masks: the rows of a list in a rotated window, four squares, and a sector.
SHOT(masks) {
    const double unit = shot.height / 720.0;
    shot.root->scaleX = shot.root->scaleY = unit;

    shot.root->add(plate(0, 0, 1280, 720, 0x14191C));
    auto window = make<NodeGroup>();
    window->x = 330;
    window->y = 90;
    window->rotation = 12;
    window->add(plate(0, 0, 460, 480, 0x1F272B));
    clip(window, plate(0, 0, 460, 480, 0));
    for (int row = 0; row < 6; ++row) {
        auto line = bars(420, 96, 0xC2B280, 0x344046);
        line->x = 70 + 30 * (row % 2);
        // Tests the window's edges: row 0 starts at -30 and is cut at the top, while row 5 starts
        // at 490, below the window's height of 480, and must not show. Odd rows end at 100 + 380 =
        // 480 and lose 20 pixels on the right.
        line->y = 20 + 104 * row - 50;
        auto mask = make<Shape>();
        mask->beginFill(0);
        mask->roundRect(0, 0, 380, 90, {30, 8, 30, 0});
        clip(line, mask);
        auto badge = bars(80, 80, 0xF07D1A, 0xA34A0C);
        badge->x = 20;
        badge->y = 5;
        badge->rotation = 20;
        auto disc = make<Shape>();
        disc->beginFill(0);
        disc->circle(40, 40, 34);
        clip(badge, disc);
        // The badge is cut by three masks at once: its own disc, the rounded row and the rotated
        // window.
        line->add(badge);
        window->add(line);
    }
    shot.root->add(window);

    auto ring = bars(300, 300, 0xA3D119, 0x37421C);
    ring->x = 860;
    ring->y = 60;
    auto four = make<Shape>();
    // One mask of four separate pieces, with offsets of 20 and 160 and a gap of 20 between them.
    for (int i = 0; i < 4; ++i) {
        four->beginFill(0);
        four->rect(20 + i % 2 * 140, 20 + i / 2 * 140, 120, 120);
    }
    clip(ring, four);
    shot.root->add(ring);

    auto sector = bars(300, 300, 0x75D3F5, 0x344046);
    sector->x = 860;
    sector->y = 390;
    sector->alpha = 0.6;
    auto pie = make<Shape>();
    pie->beginFill(0);
    pie->polygon(std::array<glm::dvec2, 6>{{{150, 150}, {150, 0}, {300, 0}, {300, 300}, {0, 300}, {0, 210}}});
    clip(sector, pie);
    shot.root->add(sector);
}

namespace {

// A coast or a border between two corners: bent at its middle, then each half again. The same corners always
// give the same line, so that neighbours meet.
void border(std::vector<glm::dvec2>& line, glm::dvec2 a, glm::dvec2 b, double bend, int depth) {
    // Only the end point is added, so that sides can be chained without doubled corners. A depth
    // of 6 gives 64 points for each side and 256 for an outline.
    if (depth == 0) return line.push_back(b);
    const glm::dvec2 middle = (a + b) / 2.0, along = b - a;
    const double noise = std::sin(middle.x * 12.9898 + middle.y * 78.233) * 43758.5453;
    // Lies between -0.5 and 0.5 times `bend`: with 0.42, a middle moves by at most 21% of the
    // distance between its ends.
    const double off = (noise - std::floor(noise) - 0.5) * bend;
    // The neighbour walks the same side backwards, which reverses `along`; the sign at the end
    // cancels that. With `off` = 0.1, (0, 0) to (100, 0) bends at (50, 10), and so does (100, 0)
    // to (0, 0).
    const glm::dvec2 turn =
        middle + glm::dvec2{-along.y, along.x} * off * (a.x + a.y < b.x + b.y ? 1.0 : -1.0);
    border(line, a, turn, bend, depth - 1);
    border(line, turn, b, bend, depth - 1);
}

// Up to four lands share a corner. The shifts stay within 42 and 34, less than half the spacing of
// 165 and 135, so corners can't change places.
glm::dvec2 corner(int column, int row) {
    const double a = std::sin(column * 7.3 + row * 3.1), b = std::cos(column * 2.7 - row * 5.9);
    return {150 + column * 165 + a * 42, 90 + row * 135 + b * 34};
}

}  // namespace

// A small land-war map: thousands of points, borders that fit together, lakes as holes, and rivers with soft
// banks.
SHOT(map) {
    const double unit = shot.height / 720.0;
    shot.root->scaleX = shot.root->scaleY = unit;
    shot.root->add(plate(0, 0, 1280 / unit, 720, 0x0B0E10));
    constexpr uint32_t Zones[]{0x37421C, 0x5E6140, 0x52604D, 0x735745, 0x52595C, 0x867655};
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 6; ++column) {
            if ((row == 0 && column == 5) || (row == 3 && column == 0)) continue;
            const glm::dvec2 corners[]{corner(column, row), corner(column + 1, row),
                                       corner(column + 1, row + 1), corner(column, row + 1)};
            std::vector<glm::dvec2> outline;
            for (int i = 0; i < 4; ++i) border(outline, corners[i], corners[(i + 1) % 4], 0.42, 6);
            auto land = make<Shape>();
            land->line(1.5, 0xD0CABD);
            // Two columns share a colour, and each row moves on by one: column 5 in row 2 takes
            // index 2 + 2 = 4.
            land->beginFill(Zones[(column / 2 + row) % 6], 0.9);
            land->polygon(outline);
            // The outline of a lake has the opposite direction, which makes it a hole.
            if ((row * 5 + column) % 4 == 1) {
                const glm::dvec2 at = (corners[0] + corners[1] + corners[2] + corners[3]) / 4.0;
                land->moveTo(at.x - 30, at.y);
                land->cubicTo(at.x - 34, at.y + 26, at.x + 8, at.y + 10, at.x + 18, at.y + 16);
                land->cubicTo(at.x + 44, at.y + 20, at.x + 36, at.y - 18, at.x + 10, at.y - 14);
                land->quadTo(at.x - 24, at.y - 22, at.x - 30, at.y);
            }
            land->endFill();
            shot.root->add(land);
        }
    }
    auto river = make<Shape>();
    // Both strokes follow the same course. The narrow one lies on the wide one, so the middle
    // covers about 58% (1 - 0.65 * 0.65) and the banks 35%.
    for (const double width : {9.0, 4.0}) {
        river->line(width, 0x75D3F5, 0.35);
        river->moveTo(520, 250);
        river->cubicTo(600, 300, 480, 380, 600, 400);
        river->cubicTo(720, 420, 700, 330, 800, 380);
        river->cubicTo(860, 420, 800, 520, 880, 560);
    }
    shot.root->add(river);
}
