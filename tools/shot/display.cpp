#include "runtime/Display.h"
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
    for (double x = -height; x < width; x += 24) {
        lines->moveTo(x, height);
        lines->lineTo(x + height, 0);
    }
    group->add(lines);
    return group;
}

void clip(const Ref<NodeGroup>& group, const Ref<Shape>& mask) {
    group->setMask(mask);
    group->add(mask);
}

}  // namespace

// A row in a list in a turned window, each clipped by the next; a ring, a sector and rounded corners.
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
        line->add(badge);
        window->add(line);
    }
    shot.root->add(window);

    auto ring = bars(300, 300, 0xA3D119, 0x37421C);
    ring->x = 860;
    ring->y = 60;
    auto four = make<Shape>();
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
