/*
 * Builds the sides of a hangar out of boxes, turned profiles and lofted rings. Each public builder
 * returns a Scenery with its geometry, its lights and the places for banners and parked tanks. The
 * workshop, the bays and the depot start from the same hall, the projection starts from the
 * finished workshop, and the gate has walls of its own. Builders only list their lamps; addShade()
 * gives a lamp its visible shape. When the scene is rendered, sceneryLook() recognises glowing
 * paints by their address, so geometry must use the very objects defined here.
 */
#include "Scenery.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "tools/models/Cloud.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"

namespace {

constexpr float Half = Scenery::Half, High = Scenery::High;
constexpr float Column = 3.7f;  // y of the inner columns, which separate the three bays
constexpr float Deep = 9;

// The last four, from `bulb` on, give light instead of being lit, which is why some of their
// values exceed 1. A copy of one of them would be treated as ordinary paint by sceneryLook().
const Paint sheeting{rgb(0x3E5A66), .1f}, seam{rgb(0x24343C), .1f}, pillar{rgb(0x566870), .2f},
    dark{rgb(0x14191C), .1f}, yellow{rgb(0xC08A2A), .2f}, leaf{rgb(0x486370), .2f},
    orange{rgb(0xB05A22), .1f}, steel{rgb(0x7B878C), .5f}, crimson{rgb(0x9A3222), .3f}, timber{rgb(0x9A7A50)},
    olive{rgb(0x66704A), .1f}, canvas{rgb(0x8A8262)}, rubber{rgb(0x22262A), .2f}, brass{rgb(0xC89A48), .8f},
    slab{rgb(0x8A8074), .3f}, bulb{vec3(22, 14, 6.5f)}, pane{vec3(.2f, .35f, .48f)}, ray{vec3(.5f, 2.6f, 5)},
    outside{vec3(2)};

// Returns how much a line from `a` to `b` covers a place. `half` is half its width.
float inked(vec2 at, vec2 a, vec2 b, float half) {
    const vec2 way = b - a;
    // The nearest place on the line, held between its ends, which rounds them off.
    const float along = std::clamp(glm::dot(at - a, way) / glm::dot(way, way), 0.f, 1.f);
    // The edge is blurred over 4 cm: half covered on the border itself, fully covered 2 cm inside
    // it.
    return glm::smoothstep(.02f, -.02f, glm::distance(at, a + way * along) - half);
}

// Returns how much the silhouettes of an outpost cover a place: a tower and a mast behind a wire fence.
float outpost(vec2 at) {
    // Both stand at a height of 1.5, where evening() lets the yard meet the sky.
    constexpr vec2 Tower(5.9f, 1.5f), Mast(-7.4f, 1.5f);
    float ink = 0;
    const auto draw = [&](vec2 from, vec2 a, vec2 b, float half) {
        // The strongest stroke wins instead of adding up, so crossing lines don't exceed full
        // cover.
        ink = std::max(ink, inked(at, from + a, from + b, half));
    };
    for (const float side : {-1.f, 1.f}) {
        draw(Tower, {side * .55f, 0}, {side * .36f, 2.2f}, .05f);
        // Each brace ends at the height where the next begins, and the two sides mirror each
        // other, so they form three crosses: at .73 the left one arrives at .49, where the other
        // side's next one starts.
        for (int i = 0; i < 3; ++i)
            draw(Tower, {side * (.55f - .06f * i), .73f * i}, {-side * (.49f - .06f * i), .73f * (i + 1)},
                 .02f);
        draw(Tower, {side * .48f, 2.2f}, {side * .48f, 3}, .04f);
        draw(Mast, {side * .2f, 0}, {0, 3.9f}, .025f);
    }
    draw(Tower, {-.55f, 2.25f}, {.55f, 2.25f}, .05f);
    draw(Tower, {-.42f, 2.48f}, {.42f, 2.48f}, .17f);
    draw(Tower, {-.6f, 3.08f}, {.6f, 3.08f}, .06f);
    draw(Tower, {-.2f, 3.2f}, {.2f, 3.2f}, .07f);
    for (float up = .3f; up < 3.6f; up += .4f)
        draw(Mast, {-.2f * (1 - up / 3.9f), up}, {.2f * (1 - up / 3.9f), up + .3f}, .012f);
    // Folds the plane so that the nearest post is at 0 and one stroke draws the whole row. Posts
    // are 1.5 apart: 4 lies next to the post at 4.5 and becomes -.5.
    const float post = at.x - 1.5f * std::round(at.x / 1.5f);
    ink = std::max(ink, inked({post, at.y}, {0, 1.4f}, {0, 2.25f}, .035f));
    for (const float wire : {1.75f, 1.95f, 2.15f})
        ink = std::max(ink, .6f * inked(at, {-30, wire}, {30, wire}, .005f));
    return ink;
}

// Returns the colour of the evening outside: ridges in the haze, each paler than the one in front of it, and
// wet ground.
vec3 evening(float y, float z) {
    constexpr vec2 Sun(3, 3.5f);
    // Distances along y count for about half, which stretches the glow sideways.
    const float near = glm::length((vec2(y, z) - Sun) * vec2(.55f, 1));
    const vec3 glow = vec3(3.4f, 1.6f, .55f) * std::exp(-.7f * near * near) +
                      vec3(9, 5.5f, 2.8f) * std::exp(-14 * near * near);
    vec3 color = glm::mix(vec3(1.9f, .72f, .22f), vec3(.4f, .2f, .3f), glm::smoothstep(2.6f, 4.f, z));
    color = glm::mix(color, vec3(.04f, .16f, .34f), glm::smoothstep(3.4f, 5.4f, z));
    // A broken layer of clouds, whose edges the sun lights from below.
    const float far = 3 / (std::max(z, 2.6f) - 2.1f);
    const CloudLayer clouds({.3f * (y - Sun.x) * far, 1.5f * far});
    const vec3 lit = (vec3(.9f, .34f, .14f) + .6f * glow) * (1 + .5f * glm::smoothstep(6.f, 3.f, z));
    color = glm::mix(color, glm::mix(vec3(.13f, .1f, .15f), lit, glm::smoothstep(-.12f, .3f, clouds.edge)),
                     .92f * glm::smoothstep(-.05f, .4f, clouds.dense) * glm::smoothstep(2.9f, 3.6f, z));
    // Added after the clouds so that the sun shines through them, but before the ridges, which
    // hide it.
    color += glow;
    // Covers everything below `line`, with a soft edge of 6 cm. The ridge has its own colour at
    // the crest and fades into mist .9 further down.
    const auto ridge = [&](float line, vec3 top) {
        const vec3 mist = glm::mix(vec3(.9f, .38f, .17f), top, glm::smoothstep(-.9f, 0.f, z - line));
        color =
            glm::mix(mist + .3f * glow * vec3(.8f, .6f, .5f), color, glm::smoothstep(-.03f, .03f, z - line));
    };
    ridge(3.05f + .34f * std::sin(.4f * y + 2) + .1f * std::sin(1.7f * y) + .05f * std::sin(4.1f * y),
          {.42f, .2f, .16f});
    ridge(2.5f + .3f * std::sin(.31f * y + 5) + .08f * std::sin(1.9f * y + 1) + .03f * std::sin(5.3f * y),
          {.17f, .1f, .1f});
    ridge(1.95f + .12f * std::sin(.5f * y + 3) + .05f * std::abs(std::sin(3.7f * y)) + .03f * std::sin(9 * y),
          {.05f, .04f, .045f});
    color = glm::mix(color, vec3(.03f, .028f, .032f) + .02f * glow, outpost({y, z}));
    // The reflection of the sun on the wet yard.
    const float off = (y - Sun.x) / (.9f + .5f * (1.5f - z));
    // The noise changes far faster with height than sideways, which breaks the reflection into
    // flat streaks. Its negative parts are cut off below.
    const float path = std::exp(-off * off) * (.6f + .6f * glm::simplex(vec2(.7f * y, 11 * z)));
    const vec3 yard =
        glm::mix(vec3(.012f, .014f, .018f), vec3(.06f, .042f, .038f), glm::smoothstep(.3f, 1.5f, z)) +
        vec3(1.6f, .75f, .3f) * std::max(0.f, path) * glm::smoothstep(0.f, 1.2f, z);
    return .5f * glm::mix(yard, color, glm::smoothstep(1.45f, 1.52f, z));
}

// Lofts a square bar between two places, `half` being half its thickness. The fixed direction only
// serves to find a perpendicular, so the bar must not run parallel to it, nor have zero length.
void strut(Solid& s, vec3 from, vec3 to, float half, const Paint& paint) {
    const vec3 way = glm::normalize(to - from),
               side = half * glm::normalize(glm::cross(way, vec3(.3f, .5f, .8f))), up = glm::cross(way, side);
    const auto ring = [&](vec3 at) {
        return std::vector{at + side + up, at - side + up, at - side - up, at + side - up};
    };
    s.loft({ring(from), ring(to)}, paint);
}

// Adds a wall of steel sheets.
void wall(Solid& s, float x, Solid::Extent y) {
    // A dark backing that shows in the gaps of .12 between the sheets, each .43 wide in steps of
    // .55.
    s.box({x + .12f, x + .3f}, y, {0, High}, seam, 0);
    for (float at = y.low; at < y.high - .1f; at += .55f)
        s.box({x, x + .2f}, {at, at + .43f}, {0, High}, sheeting, .05f);
}

void column(Solid& s, float x, float y) {
    s.box({x, x + .5f}, {y - .26f, y + .26f}, {0, High}, pillar, .05f);
    s.box({x - .06f, x + .56f}, {y - .34f, y + .34f}, {0, .8f}, orange, .05f);
}

// Adds a hall with three bays behind columns, under the girder that carries the crane.
void hall(Scenery& view) {
    Solid& s = view.solid;
    wall(s, Deep, {-16, 16});
    for (const float y : {-Half, -Column, Column, Half}) {
        column(s, 0, y);
        column(s, Deep - .5f, y);
    }
    s.box({-.3f, .2f}, {-Half, Half}, {5.15f, High}, dark, 0);
    s.box({-.36f, -.3f}, {-Half, Half}, {5.15f, 5.3f}, pillar, 0);
    s.box({0, Deep}, {-16, 16}, {7, 7.2f}, seam, 0);
    s.box({Deep - .2f, Deep}, {-16, 16}, {0, 1.1f}, leaf, 0);
    // Banners hang in front of the two inner columns, just below the girder's lower edge at 5.15.
    for (const float y : {-Column, Column}) view.banners.push_back({-.5f, y, 4.9f});
}

void windows(Solid& s, float x, std::initializer_list<float> places) {
    for (const float y : places) {
        s.box({x - .16f, x}, {y - 2.4f, y + 2.4f}, {2.5f, 5.6f}, dark, 0);
        for (int i = 0; i < 4; ++i) {
            for (const float z : {2.65f, 4.1f})
                s.box({x - .2f, x}, {y - 2.25f + 1.14f * i, y - 1.2f + 1.14f * i}, {z, z + 1.35f}, pane, 0);
        }
    }
}

// Turns an object about its own upright axis and then moves it; the other way round, it would
// swing about the origin.
mat4 put(vec3 at, float degrees) {
    return glm::rotate(glm::translate(mat4(1), at), glm::radians(degrees), vec3(0, 0, 1));
}

// `aim` is the turret's angle relative to its hull: 190 with -6 leaves the turret at 184.
void park(Scenery& view, float x, float y, float degrees, float aim = 0) {
    view.hulls.push_back(put({x, y, 0}, degrees));
    view.turrets.push_back(put({x, y, 0}, degrees + aim));
}

// The pairs are height and radius. The two bumps at .3 and .6 are the ribs of the drum.
void drum(Solid& s, vec3 at, const Paint& paint) {
    s.turn(
        {{0, .3f}, {.28f, .3f}, {.3f, .32f}, {.32f, .3f}, {.58f, .3f}, {.6f, .32f}, {.62f, .3f}, {.9f, .3f}},
        at, 2, paint, 18);
}

// `at` is the lowest corner, nearest to the viewer. The lid takes the upper 22% and juts out by
// .03; for a height of .9 it begins at about .7. A gap of .02 below it is bridged by two latches.
void crate(Solid& s, vec3 at, vec3 size, const Paint& paint) {
    const vec3 to = at + size;
    const float lid = to.z - .22f * size.z;
    s.box({at.x, to.x}, {at.y, to.y}, {at.z, lid}, paint, .03f);
    s.box({at.x - .03f, to.x}, {at.y - .03f, to.y + .03f}, {lid + .02f, to.z}, paint, .03f);
    for (const float part : {.2f, .8f}) {
        const float y = at.y + size.y * part;
        s.box({at.x - .06f, at.x}, {y - .05f, y + .05f}, {lid - .1f, lid + .1f}, steel, 0);
    }
}

// A wheel of a tank, lying flat.
void wheel(Solid& s, vec3 at) {
    s.turn({{0, .4f}, {.04f, .44f}, {.24f, .44f}, {.28f, .4f}}, at, 2, rubber, 20);
    // The hub rises .02 above the tyre, enough to be seen on top. Wheels piled in steps of .28,
    // the height of the tyre, hide it inside the next one.
    s.turn({{.2f, .3f}, {.3f, .26f}}, at, 2, steel, 20);
}

// A bench with drawers, and tools on the wall above it.
void bench(Solid& s, float x, Solid::Extent y, Dice& dice) {
    s.box({x - .9f, x}, y, {1, 1.1f}, timber, .02f);
    for (float at = y.low; at < y.high - .5f; at += 1.05f) {
        for (float z = .06f; z < .9f; z += .31f)
            s.box({x - .85f, x}, {at + .03f, at + 1}, {z, z + .27f}, crimson, .02f);
    }
    s.box({x - .08f, x}, y, {1.5f, 3}, leaf, 0);
    for (float at = y.low + .2f; at < y.high - .2f; at += dice(.22f, .4f)) {
        // Tools hang from a common height of 2.85 and differ in length and in the width of their
        // heads.
        const float low = 2.85f - dice(.4f, 1.1f), head = dice(.06f, .14f);
        const Paint& paint = dice() < .3f ? yellow : steel;
        s.box({x - .14f, x}, {at - .035f, at + .035f}, {low, 2.85f}, paint, 0);
        s.box({x - .16f, x}, {at - head, at + head}, {2.7f, 2.85f}, paint, .02f);
    }
    for (float at = y.low + .4f; at < y.high - .4f; at += dice(.7f, 1.2f))
        s.box({x - .6f, x - .2f}, {at, at + dice(.2f, .45f)}, {1.1f, dice(1.2f, 1.5f)},
              dice() < .5f ? steel : olive, .02f);
}

// A rack with crates on three shelves.
void rack(Solid& s, float x, Solid::Extent y, Dice& dice) {
    const Paint* const paints[]{&olive, &timber, &leaf, &olive};
    for (const float z : {.12f, 1.45f, 2.8f}) {
        s.box({x, x + 1.3f}, y, {z - .1f, z}, orange, 0);
        // The step is random and so is taken inside the loop. It is also taken when no crate is
        // placed, which leaves a gap of that width on the shelf.
        for (float at = y.low + .1f; at < y.high - 1.2f;) {
            const float wide = dice(.95f, 1.6f);
            // The upper limit of 3.99 keeps the index within the four paints. `olive` is listed
            // twice so that it comes up more often.
            if (dice() < .85f)
                crate(s, {x + .1f, at, z}, {1, wide, dice(.55f, .85f)}, *paints[int(dice(0, 3.99f))]);
            at += wide + .1f;
        }
    }
    for (const float at : {y.low, (y.low + y.high) / 2, y.high})
        s.box({x - .04f, x + .08f}, {at - .06f, at + .06f}, {0, 4.2f}, leaf, 0);
}

// The outline of a hanging canvas at one height: its centre, half its size, and how deep its folds are.
struct Hem {
    vec3 at;
    vec2 half;
    float fold;
};
// Lofts the canvas through its hems from first to last. All rings have the same number of points,
// at the same angles, so the folds run down from one hem to the next.
void drape(Solid& s, vec3 foot, std::initializer_list<Hem> hems) {
    constexpr int Around = 72;
    std::vector<std::vector<vec3>> rings;
    for (const Hem& hem : hems) {
        auto& ring = rings.emplace_back();
        for (int i = 0; i < Around; ++i) {
            const float turn = glm::two_pi<float>() * i / Around;
            const vec2 way(std::cos(turn), std::sin(turn)), sixth = glm::pow(glm::abs(way), vec2(6));
            // Whole numbers of waves close the ring without a jump. Two different ones make the
            // folds look irregular.
            const float fold = 1 + hem.fold * (std::sin(11 * turn + 1) + .6f * std::sin(19 * turn));
            ring.push_back(foot + hem.at +
                           vec3(hem.half * way * fold * std::pow(sixth.x + sixth.y, -1 / 6.f), 0));
        }
    }
    s.loft(rings, canvas);
}

// A tank under canvas, whose gun points into the hall.
void covered(Solid& s, vec3 at) {
    drape(s, at,
          {{{0, 0, 0}, {3.3f, 1.85f}, .03f},
           {{0, 0, .9f}, {3.2f, 1.75f}, .02f},
           {{.1f, 0, 1.35f}, {3, 1.6f}, .008f},
           {{.4f, 0, 1.5f}, {2.2f, 1.35f}, .005f}});
    // The cover of the turret starts at 1.4, below the top of the hull's cover at 1.5, so that no
    // gap opens between them.
    drape(s, at,
          {{{.3f, 0, 1.4f}, {1.9f, 1.3f}, .02f},
           {{.3f, 0, 1.9f}, {1.7f, 1.15f}, .015f},
           {{.4f, 0, 2.25f}, {1.3f, .85f}, .01f},
           {{.5f, 0, 2.35f}, {.8f, .5f}, 0}});
    // The barrel lies along x, from within the turret's cover towards the viewer. Two radii at
    // -4.2 make a sharp step behind the muzzle.
    s.turn({{-4.6f, .16f}, {-4.2f, .17f}, {-4.2f, .13f}, {-1, .16f}}, at + vec3(0, 0, 1.85f), 0, dark, 16);
}

}  // namespace

// `high` is the upper edge of the opening. The doors stand 2 m behind the wall's face, and the
// space at either side holds the drums and banners.
Scenery gate(float high) {
    constexpr float At = 2, Wide = 6.9f;
    Scenery view;
    Solid& s = view.solid;
    for (const float side : {-1.f, 1.f}) {
        wall(s, 0, {side * 9.2f, side * 30});
        column(s, -.2f, side * 9.2f);
        s.box({At, At + .3f}, {side * Wide, side * 12}, {0, High}, leaf, 0);
        s.box({0, At}, {side * 9.2f, side * 9.4f}, {0, High}, sheeting, 0);
        for (float z = .2f; z < high; z += 1.2f)
            s.box({At - .1f, At}, {side * Wide, side * 9.2f}, {z, z + .16f}, pillar, 0);
        const Solid::Extent post{side * Wide, side * (Wide + .35f)};
        s.box({At - .2f, At + .4f}, post, {0, 1.2f}, yellow, .03f);
        s.box({At - .2f, At + .4f}, post, {1.2f, high}, leaf, .03f);
        view.banners.push_back({At - .2f, side * 8.15f, 4});
        drum(s, {.9f, side * 8.4f, 0}, side < 0 ? crimson : olive);
        drum(s, {.6f, side * 7.7f, 0}, olive);
    }
    s.box({At, At + .3f}, {-Wide, Wide}, {high, High}, leaf, 0);
    s.box({-.1f, 0}, {-9.2f, 9.2f}, {high + .2f, High}, leaf, 0);
    // The board that shows the evening. sceneryLook() adds .9 to its height, so the horizon at 1.5
    // appears .6 above the floor.
    s.box({At + 8, At + 8.1f}, {-30, 30}, {-4, 14}, outside, 0);
    // Adds a sill, and behind it the slabs of the yard.
    s.box({0, .3f}, {-9.2f, 9.2f}, {0, .14f}, pillar, .03f);
    for (float x = .3f; x < At + 8; x += 2.45f) {
        // The slabs are .06 smaller than their steps, which leaves joints. The last row ends just
        // behind the painted board, so no gap shows.
        for (float y = -13.5f; y < 13; y += 3) s.box({x, x + 2.39f}, {y, y + 2.94f}, {0, .04f}, slab, 0);
    }
    park(view, 6.2f, -6.7f, 162, -4);  // placed so that it isn't behind the aerials of the tank on show
    view.haze = vec3(.12f, .055f, .022f);
    view.lamps = {{.4f, -8.1f, 4.4f, 1.6f}, {.4f, 8.1f, 4.4f, 1.6f}};
    // The first sun stands .4 m in front of the board, at the same y as the painted one, so the
    // light seems to come from it. The last is a faint blue one on the viewer's side.
    view.suns = {{{At + 7.6f, 3, 3.9f}, {80, 40, 17}, .0025f},
                 {{At + 7.6f, -3.4f, 4.4f}, {60, 32, 12}},  // lights the edges of the parked tank
                 {{-3, -10.2f, 5}, {.6f, 2.2f, 4.2f}}};
    return view;
}

Scenery workshop() {
    Scenery view;
    hall(view);
    Solid& s = view.solid;
    Dice dice(3);
    windows(s, Deep, {0});
    bench(s, Deep - .2f, {4.4f, 10.6f}, dice);
    // The hull stands at an angle below the crane's hook.
    constexpr float At = 4.6f, Lifted = 1.75f;
    view.hulls = {put({At, 0, 0}, 205)};
    view.turrets = {put({At, 0, Lifted}, 190)};
    for (const float side : {-1.f, 1.f}) {
        // The legs of the crane lean together and end inside the beam, which hides their tips.
        for (const float x : {At - 1, At + 1})
            strut(s, {x, side * 3.3f, 0}, {At, side * 3.1f, 5}, .13f, yellow);
        // Four ropes run from the lifted turret, at 4.05, to a place just below the beam.
        for (const float x : {At - .9f, At + .9f})
            strut(s, {x, side * .7f, 2.3f + Lifted}, {At, 0, 4.75f}, .03f, steel);
    }
    s.box({At - .25f, At + .25f}, {-3.4f, 3.4f}, {4.8f, 5.2f}, yellow, .04f);
    for (int i = 0; i < 3; ++i) {
        wheel(s, {1.4f, -5.2f, .28f * i});
        wheel(s, {2.2f, -6.1f, .28f * i});
    }
    rack(s, Deep - 1.6f, {-10.5f, -4.3f}, dice);
    crate(s, {1.6f, 5, 0}, {1, 1.4f, .8f}, crimson);
    drum(s, {1.8f, 7.5f, 0}, olive);
    drum(s, {2.1f, 8.2f, 0}, orange);
    view.lamps = {{6.4f, 7.4f, 4.3f}, {2.6f, 0, 4.7f, 1.2f}, {5.4f, -7.4f, 4.5f}};
    view.suns = {{{Deep - 2, 0, 6}, {8, 12, 16}}};
    return view;
}

Scenery projection() {
    constexpr float At = -11;
    // Keeps everything in the workshop, including its lamps and parked tank, and only adds a
    // platform on the viewer's side.
    Scenery view = workshop();
    Solid& s = view.solid;
    float top = .2f;
    // Each ring is three nested discs, the smaller ones slightly higher. Of the bright disc only a
    // band of .1 stays visible, between radius 3.8 and 3.7 for the first. The inner ring starts
    // above the outer one's highest disc.
    for (const float radius : {4.f, 3.f}) {
        s.turn({{0, radius}, {top, radius}}, {At, 0, 0}, 2, dark, 60);
        s.turn({{0, radius - .2f}, {top + .02f, radius - .2f}}, {At, 0, 0}, 2, ray, 60);
        s.turn({{0, radius - .3f}, {top + .04f, radius - .3f}}, {At, 0, 0}, 2, dark, 60);
        top += .06f;
    }
    return view;
}

Scenery bays() {
    Scenery view;
    hall(view);
    Solid& s = view.solid;
    windows(s, Deep, {-7.35f, 0, 7.35f});
    park(view, 4.4f, 7.2f, 190, -6);
    covered(s, {4.6f, 0, 0});
    park(view, 4.4f, -7.2f, 172, 8);
    // 7.35 is the middle of an outer bay, between the columns at 3.7 and 11.
    for (const float y : {-7.35f, 0.f, 7.35f}) view.lamps.push_back({3.4f, y, 4.6f});
    view.suns = {{{Deep - 2, 0, 6}, {8, 12, 16}}};
    return view;
}

Scenery depot() {
    Scenery view;
    hall(view);
    Solid& s = view.solid;
    Dice dice(8);
    // One set of dice fills both racks in turn, so their crates differ. Each rack lies within an
    // outer bay.
    for (const float y : {-10.5f, 4.3f}) rack(s, 4.6f, {y, y + 6.2f}, dice);
    // Shells in front of a closed door.
    for (float z = .1f; z < 5; z += .5f) s.box({Deep - .3f, Deep}, {-3.2f, 3.2f}, {z, z + .44f}, leaf, .04f);
    for (int i = 0; i < 24; ++i) {
        // Two rows of twelve: the whole division picks the row, the remainder the place in it. The
        // shells stand at .3, on top of the pallet added below.
        const vec3 at(3 + .34f * (i / 12), -1.9f + .34f * (i % 12), .3f);
        s.turn({{0, .11f}, {.6f, .11f}}, at, 2, brass, 12);
        s.turn({{.6f, .1f}, {.8f, .08f}, {1, .01f}}, at, 2, dark, 12);
    }
    s.box({2.7f, 3.6f}, {-2.2f, 2.2f}, {.1f, .3f}, timber, .02f);
    drum(s, {2, -4.7f, 0}, crimson);
    drum(s, {2.3f, -5.4f, 0}, olive);
    drum(s, {1.7f, -5.5f, 0}, olive);
    crate(s, {1.8f, 5, 0}, {1.1f, 1.7f, .9f}, olive);
    // Stands on the crate before it, whose height is .9.
    crate(s, {1.9f, 5.2f, .9f}, {.9f, 1.2f, .6f}, timber);
    for (const float y : {-7.35f, 0.f, 7.35f}) view.lamps.push_back({2.9f, y, 4.6f});
    view.suns = {{{2, 0, 6}, {10, 15, 19}}};
    return view;
}

// The shade opens downwards and the bulb reaches .06 below its rim, so that it can be seen. The
// cable starts inside the shade's tip and runs up to the full height of the scene.
void addShade(Solid& s, const Scenery::Lamp& lamp) {
    s.turn({{0, .62}, {.3, .2}, {.42, .08}}, {lamp.x, lamp.y, lamp.z}, 2, dark, 14);
    s.turn({{-.06, .3}, {.02, .5}}, {lamp.x, lamp.y, lamp.z}, 2, bulb, 14);
    s.box({lamp.x - .03f, lamp.x + .03f}, {lamp.y - .03f, lamp.y + .03f}, {lamp.z + .4f, High}, dark, 0);
}

RayTracedScene::Surface sceneryLook(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    // Compares addresses, not colours. The board gets no reflection of its own, only the light of
    // the evening, so the lamps in the hall can't brighten the sky.
    if (&spot.paint == &outside) return {vec3(0), evening(spot.at.y, spot.at.z + .9f)};
    if (&spot.paint == &bulb || &spot.paint == &pane || &spot.paint == &ray) return {vec3(.1f), color};
    // Edges are a fifth brighter, which makes them look worn. Only here is the colour converted by
    // linear(); the light of glowing paints is used as it stands.
    return {linear(color * (spot.edge ? 1.2f : 1)), vec3(0), spot.paint.gloss};
}
