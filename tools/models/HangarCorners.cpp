/*
 * Builds four props, each around its own origin and measured up from the floor, and gathers them
 * in one Solid. The builders know nothing of the hall: hangarCorners() alone decides where each
 * prop stands and how it is turned. x runs along a prop and z up, and parts often sink a little
 * into each other, so that no gap shows where they meet.
 */
#include "HangarCorners.h"

#include <algorithm>

#include <glm/gtc/constants.hpp>

namespace {

const Paint canvas{rgb(0x9C9468)}, strap{rgb(0x4A4838)}, track{rgb(0x34322E)}, armour{rgb(0x6F7550)},
    girder{rgb(0xC08A22)}, chain{rgb(0x5D6468)}, iron{rgb(0x8A9296)}, block{rgb(0x7A4A34)},
    tank{rgb(0x5E6B45)}, band{rgb(0xC9A23A)}, rubber{rgb(0x2A2C2E)}, timber{rgb(0x8A7148)};

// Both ends are cut level, not square to the bar, so `thick` is half the width measured
// horizontally. That suits steep bars such as the hoist's legs; between two places of equal
// height, both rings would lie in one plane and the bar would be flat.
void beam(Solid& s, vec3 from, vec3 to, float thick, const Paint& paint) {
    const auto ring = [&](vec3 p) -> std::vector<vec3> {
        return {p + vec3(-thick, -thick, 0), p + vec3(thick, -thick, 0), p + vec3(thick, thick, 0),
                p + vec3(-thick, thick, 0)};
    };
    s.loft({ring(from), ring(to)}, paint);
}

// Its cover hangs in folds down to the wheels, and only the gun looks out.
Solid coveredTank() {
    struct Rib {
        float x, foot, shoulder, high;
    };
    constexpr Rib Ribs[]{{-3.6f, 1.7f, 1.35f, 1.1f}, {-3.2f, 1.85f, 1.55f, 1.42f}, {-2.1f, 1.9f, 1.5f, 1.5f},
                         {-1.6f, 1.84f, 1.2f, 2.2f}, {-.4f, 1.92f, 1.1f, 2.42f},   {.8f, 1.84f, 1.15f, 2.3f},
                         {1.7f, 1.92f, 1.3f, 1.62f}, {2.8f, 1.84f, 1.55f, 1.3f},   {3.6f, 1.7f, 1.4f, .95f}};
    // The outline climbs one side from hem to top and, since the second half is reversed, comes
    // down the other. Without the reversal it would cross itself. `proud` moves it outwards.
    const auto ring = [](const Rib& rib, float proud) {
        std::vector<vec3> points;
        for (const float side : {-1.f, 1.f}) {
            std::vector<vec3> half{{rib.x, side * (rib.foot + proud), .42f},
                                   {rib.x, side * (rib.foot - .06f + proud), .9f},
                                   {rib.x, side * (rib.shoulder + proud), rib.high - .2f + proud},
                                   {rib.x, side * (rib.shoulder - .45f), rib.high + proud}};
            if (side > 0) std::reverse(half.begin(), half.end());
            points.insert(points.end(), half.begin(), half.end());
        }
        return points;
    };
    Solid s;
    std::vector<std::vector<vec3>> rings;
    for (const Rib& rib : Ribs) rings.push_back(ring(rib, 0));
    s.loft(rings, canvas);
    // A strap is the cover's own outline, 3 cm further out and 10 cm long, so it follows the folds
    // at its rib.
    for (const int i : {2, 5, 7}) {
        Rib near = Ribs[i], far = near;
        near.x -= .05f, far.x += .05f;
        s.loft({ring(near, .03f), ring(far, .03f)}, strap);
    }
    for (const float y : {-1.35f, 1.35f}) {
        s.slab({{-3.3, .5}, {-2.9, .05}, {2.9, .05}, {3.4, .5}}, {y - .3f, y + .3f}, track, .05f);
        // The wheels are 6 cm wider than the track on both sides, or the track would hide them.
        for (int i = 0; i < 6; ++i)
            s.turn({{y - .36f, .3f}, {y + .36f, .3f}}, {-2.4f + .95f * i, 0, .36f}, 1, armour, 10);
    }
    s.turn({{1.4, .16}, {4.4, .13}, {4.45, .2}, {5, .2}}, {0, 0, 1.95f}, 0, armour, 8);
    return s;
}

Solid hoist() {
    Solid s;
    for (const float y : {-2.1f, 2.1f}) {
        for (const float x : {-1.f, 1.f}) {
            beam(s, {x, y, .12f}, {0, y, 3.5f}, .08f, girder);
            s.turn({{y - .08f, .14f}, {y + .08f, .14f}}, {x, 0, .14f}, 1, rubber, 10);
        }
        // At this height the legs have come in from 1 to about .75, so the bar's ends at .72 stop
        // inside them.
        s.box({-.72f, .72f}, {y - .05f, y + .05f}, {.9f, 1.04f}, girder, 0);
    }
    s.box({-.13f, .13f}, {-2.5f, 2.5f}, {3.4f, 3.75f}, girder, 0);
    s.box({-.2f, .2f}, {-.1f, .5f}, {3.1f, 3.42f}, iron, .04f);
    // The last link ends at 3.16, inside the iron box above, whose underside is at 3.1.
    for (int i = 0; i < 9; ++i)  // links, every other one turned
        s.box(i % 2 ? Solid::Extent{-.06f, .06f} : Solid::Extent{-.025f, .025f},
              i % 2 ? Solid::Extent{.175f, .225f} : Solid::Extent{.14f, .26f},
              {2.f + .13f * i, 2.12f + .13f * i}, chain, 0);
    s.box({-.5f, .5f}, {-.6f, 1.f}, {1.0f, 1.65f}, block, .06f);
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 4; ++i)
            s.box({side * .2f, side * .52f}, {-.5f + .36f * i, -.24f + .36f * i}, {1.6f, 1.95f}, iron, .04f);
    }
    s.turn({{-.85, .3}, {-.6, .34}}, {0, 0, 1.3f}, 1, iron, 12);
    s.box({-.9f, .9f}, {-.9f, 1.2f}, {0, .14f}, timber, 0);
    return s;
}

Solid fuelTrailer() {
    Solid s;
    s.turn({{-2.3, .5}, {-2.1, .86}, {2.1, .86}, {2.3, .5}}, {0, 0, 1.62f}, 0, tank, 14);
    for (const float x : {-1.3f, 1.3f})
        s.turn({{x - .1f, .89f}, {x + .1f, .89f}}, {0, 0, 1.62f}, 0, band, 14);
    // It starts at 2.44, just below the tank's top at 1.62 + .86 = 2.48, so it doesn't float.
    s.turn({{2.44, .3}, {2.62, .3}}, vec3(0), 2, iron, 10);
    s.box({-2.4f, 2.4f}, {-.7f, .7f}, {.62f, .8f}, track, 0);
    s.box({2.4f, 3.6f}, {-.08f, .08f}, {.6f, .74f}, track, 0);
    for (const float x : {-1.6f, -.6f, 1.6f}) {
        for (const float y : {-.85f, .85f}) {
            s.turn({{y - .18f, .46f}, {y + .18f, .46f}}, {x, 0, .46f}, 1, rubber, 12);
            s.turn({{y - .2f, .2f}, {y + .2f, .2f}}, {x, 0, .46f}, 1, iron, 8);
        }
    }
    return s;
}

// Lifted off its hull, with shells on pallets beside it.
Solid looseTurret() {
    Solid s;
    for (const float x : {-.9f, .9f}) s.box({x - .16f, x + .16f}, {-1.3f, 1.3f}, {0, .7f}, timber, .03f);
    s.turn({{.7, .95}, {.86, .95}}, vec3(0), 2, iron, 16);
    s.slab({{-1.9, .86}, {1.5, .86}, {1.9, 1.15}, {1.2, 1.62}, {-1.5, 1.66}, {-2, 1.3}}, {-1.2f, 1.2f},
           armour, .22f);
    s.turn({{1.6, .2}, {2.2, .16}, {4.3, .11}, {4.35, .17}, {4.8, .17}}, {0, 0, 1.28f}, 0, armour, 8);
    s.box({-3.9f, -2.5f}, {-.9f, .9f}, {0, .14f}, timber, 0);
    for (int i = 0; i < 12; ++i) {
        // The integer division makes three rows of four: shell 6 is in column 2 of row 1, at x =
        // -3.05 and y = 0.
        const vec3 at(-3.65f + .3f * (i % 4), -.5f + .5f * (i / 4), .14f);
        s.turn({{0, .12}, {.7, .12}}, at, 2, band, 7);
        s.turn({{.7, .12}, {1, .03}}, at, 2, iron, 7);
    }
    return s;
}

}  // namespace

Solid hangarCorners() {
    Solid s;
    // The angles turn the +x end of each prop towards the middle of the hall's length: at 200
    // degrees, the gun points along (-.94, -.34).
    s.put(coveredTank(), {16.2f, 16.4f, 0}, glm::radians(200.f));
    s.put(hoist(), {-16.6f, 16.4f, 0}, glm::radians(20.f));
    s.put(fuelTrailer(), {16.4f, -16.6f, 0}, glm::radians(160.f));
    s.put(looseTurret(), {-16.2f, -16.6f, 0}, glm::radians(15.f));
    return s;
}
