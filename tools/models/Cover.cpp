#include "Cover.h"

#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <utility>

#include "Camouflage.h"
#include "Landmark.h"
#include "runtime/base/Error.h"

namespace {

const Paint concrete{rgb(0x8E8A80)}, stone{rgb(0x7E7A6E)}, brick{rgb(0x7C6A5E)}, sack{rgb(0xA5946B)},
    teal{rgb(0x4E6E6C), .2f}, drab{rgb(0x7A7463), .2f}, plaster{rgb(0xD6CEBA)}, tiles{rgb(0x80533F)},
    slates{rgb(0x56626A)}, pane{rgb(0x27343B)}, bunkerWall{rgb(0xA8A294)}, masonry{rgb(0x9C9482)},
    turret{rgb(0xA39A86)}, shelled{rgb(0xBDB49E)}, rubble{rgb(0x8D7C6B)}, shutter{rgb(0x4F7368)},
    boards{rgb(0x8C7860)}, beam{rgb(0x5E4C40)}, brownGate{rgb(0x5C5046)}, blueGate{rgb(0x4E6F80)},
    panel{rgb(0x9A968C)}, oldPanel{rgb(0x8F8A7E)};

constexpr const char *SeenOver = "#00FFFF", *ShotOver = "#0000FF";
using Ring = std::vector<vec3>;

// Adds the faces between the rings. Each face gets its own piece of the texture, since a whole cliff would
// be too wide for it.
void skin(Solid& solid, const std::vector<Ring>& rings, const Paint& paint) {
    for (size_t row = 1; row < rings.size(); ++row) {
        const Ring &a = rings[row - 1], &b = rings[row];
        for (size_t i = 0; i < a.size(); ++i) {
            const size_t j = (i + 1) % a.size();
            solid.face({a[i], a[j], b[j], b[i]}, paint);
        }
    }
    solid.face(rings.back(), paint);
}

Cover::Outline octagon(vec2 half, float jitter, Dice& dice) {
    Cover::Outline corners;
    for (int i = 0; i < 8; ++i) {
        const float turn = (i + .5f + dice(-jitter, jitter)) * glm::quarter_pi<float>();
        corners.push_back(half * vec2(std::cos(turn), std::sin(turn)));
    }
    return corners;
}

// Builds a mound from rings that have the shape of the outline. The profile contains the height and the width
// of each ring, as fractions of `height` and of the outline's width.
Cover mound(const Cover::Outline& outline, float height, std::initializer_list<vec2> profile, float rough,
            const Paint& paint, Dice& dice) {
    std::vector<Ring> rings;
    for (const vec2& level : profile) {
        Ring& ring = rings.emplace_back();
        for (const vec2& p : outline) {
            const float jitter = level.x > 0 ? rough : 0;
            // A narrow ring stays nearly level; otherwise, the top would be a crown of spikes.
            const float bumpy = level.y < .3f ? level.y : 1;
            ring.emplace_back(p * level.y * (1 - dice(0, jitter)),
                              height * level.x * (1 + bumpy * dice(-jitter, jitter)) - .05f);
        }
    }
    Cover cover{{}, {outline}};
    skin(cover.solid, rings, paint);
    return cover;
}

// Four walls around a heap of rubble. The walls consist of upright pieces, which are broken off at different
// heights. Some have windows.
Cover ruin(float width, float depth, float height, bool plain, Dice& dice) {
    Cover cover;
    const float cut = plain ? 0 : .02f, broad = plain ? 1.6f : 1, thick = .55f;
    const std::pair<float, vec3> sides[] = {
        {width, {0, 0, 0}}, {depth, {width, 0, 0}}, {width, {width, depth, 0}}, {depth, {0, depth, 0}}};
    for (int side = 0; side < 4; ++side) {
        const auto [length, at] = sides[side];
        Solid wall;
        for (float x = 0, before = height; x < length - .15f;) {
            const float step = std::min(broad * dice(.9f, 1.4f), length - x), top = height * dice(.4f, 1);
            const Paint& bare = dice() < .67f ? concrete : stone;
            const Paint& paint = plain ? shelled : bare;
            const float start = glm::mix(top, std::exchange(before, top), .7f);
            const bool window = top > 2.4f && dice() < .35f && std::min(start, top) > 3.2f;
            const float foot = window ? 2.7f : 0;
            if (window) wall.box({x, x + step}, {0, thick}, {0, 1.3f}, paint, cut);
            wall.slab({{x, foot}, {x + step, foot}, {x + step, top}, {x, start}}, {0, thick}, paint, cut);
            if (dice() < (plain ? .2f : .5f))
                wall.box({x + .1f, x + step * .8f}, {-.12f, .1f}, {0, .5f * dice(.6f, 1.1f)}, rubble, 0);
            x += step;
        }
        cover.solid.put(wall, at - vec3(width, depth, 0) / 2.f, side * glm::half_pi<float>());
    }
    const float w = width / 2, d = depth / 2;
    Dice fall(3);
    cover.solid.put(
        mound(octagon({w - .3f, d - .3f}, .2f, fall), 2.4f, {{0, 1}, {.7f, .7f}, {1, .3f}}, .3f, rubble, fall)
            .solid);
    cover.wall({-w, w}, {-d, d});
    return cover;
}

Cover container(bool blue, int stack, bool plain) {
    const Paint& paint = blue ? teal : drab;
    Cover cover;
    for (int level = 0; level < stack; ++level) {
        Solid one;
        one.box({-3, 3}, {-1.2f, 1.2f}, {.08f, 2.6f}, paint, plain ? 0 : .05f);
        for (int side = -1; side <= 1 && !plain; side += 2) {
            for (int i = 0; i < 19; ++i)
                one.box({i * .3f - 2.8f, i * .3f - 2.66f}, {side * 1.2f, side * 1.25f}, {.3f, 2.4f}, paint,
                        0);
            for (int i = 0; i < 7; ++i)
                one.box({side * 3.f, side * 3.05f}, {i * .3f - 1, i * .3f - .86f}, {.3f, 2.4f}, paint, 0);
        }
        if (plain) one.sharpen(2.5f);  // a finer texture, since players hide behind the container
        cover.solid.put(one, {0, level * .15f, level * 2.6f}, level * .06f);
    }
    cover.wall({-3, 3}, {-1.2f, 1.2f});
    return cover;
}

// A barrier that is too high to shoot over.
Cover barrier(int pieces, bool plain, Dice& dice) {
    Cover cover;
    const float start = -pieces * 1.05f;
    for (int i = 0; i < pieces; ++i) {
        // slab() extrudes a side view, so a piece is built across the row and then turned.
        Solid piece;
        piece.slab({{-.55, 0}, {.55, 0}, {.55, .3}, {.18, 2.3}, {-.18, 2.3}, {-.55, .3}}, {.03f, 2.07f},
                   dice() < .5f ? panel : oldPanel, plain ? 0 : .04f);
        cover.solid.put(piece, {start + i * 2.1f + 2.1f, 0, 0}, glm::half_pi<float>());
    }
    cover.wall({start, -start}, {-.55f, .55f});
    cover.color = SeenOver;
    return cover;
}

Solid sandbag(bool plain) {
    Solid bag;
    if (plain) {
        const auto ring = [](float in, float z) -> Ring {
            return {{in - .36f, in - .2f, z},
                    {.36f - in, in - .2f, z},
                    {.36f - in, .2f - in, z},
                    {in - .36f, .2f - in, z}};
        };
        skin(bag, {ring(0, 0), ring(.05f, .24f)}, sack);
    } else {
        bag.box({-.36f, .36f}, {-.2f, .2f}, {0, .24f}, sack, .09f);
    }
    return bag;
}

Cover sandbags(int length, bool plain, Dice& dice) {
    Cover cover;
    const Solid bag = sandbag(plain);
    const float size = plain ? 1.7f : 1, start = -(length - 1) * .36f;
    // Begins at the top: all bags share the texture of the first one, which must be in the light.
    for (int row = 2; row >= 0; --row) {
        for (int i = 0; i < length - row % 2; ++i)
            cover.solid.put(bag, size * vec3(start + i * .72f + .36f * (row % 2), 0, row * .21f),
                            dice(-.1f, .1f), size);
    }
    cover.wall({size * (start - .36f), size * (.36f - start)}, {size * -.2f, size * .2f});
    cover.color = ShotOver;
    return cover;
}

Cover lowWall(float length) {
    Cover cover;
    const float end = length / 2;
    cover.solid.box({-end, end}, {-.4f, .4f}, {0, .95f}, masonry, 0);
    const int posts = std::max(1.f, std::round(length / 6));
    for (int i = 0; i <= posts; ++i) {
        const float x = length * i / posts - end;
        cover.solid.box({x - .5f, x + .5f}, {-.55f, .55f}, {0, 1.25f}, masonry, 0);
    }
    cover.wall({-end - .5f, end + .5f}, {-.5f, .5f});
    cover.color = ShotOver;
    return cover;
}

// A house whose ridge runs along its length. It stands on a broad stone base, the plinth. The plinth stops
// the camera and is wider than the roof, so the camera never collides with the roof.
Cover house(float length, float width, float height, bool ofStone, Dice& dice) {
    const float l = length / 2, w = width / 2, ridge = height + w * .62f, over = .35f, plinth = .45f;
    const Paint &walls = dice() < .6f && !ofStone ? plaster : masonry,
                &roof = &walls == &plaster ? tiles : slates,
                &gate = &walls == &plaster ? brownGate : blueGate;
    Solid s;
    // Adds only visible faces: the walls reach into the roof, which has no underside, and stand on a plinth.
    for (const float end : {-1.f, 1.f}) {
        const float x = end * l, y = end * w, top = height + .2f, out = l + plinth, aside = w + plinth;
        s.face({{-x, y, 0}, {-x, y, top}, {x, y, top}, {x, y, 0}}, walls);
        s.face({{x, -y, 0}, {x, y, 0}, {x, y, top}, {x, 0, ridge + .2f}, {x, -y, top}}, walls);
        // Adds one side of the plinth, between two corners at its outer edge and two at the wall.
        const auto step = [&](vec2 a, vec2 b, vec2 c, vec2 d) {
            s.face({vec3(end * a, 0), vec3(end * b, 0), vec3(end * b, .35f), vec3(end * a, .35f)}, stone);
            s.face({vec3(end * a, .35f), vec3(end * b, .35f), vec3(end * c, .35f), vec3(end * d, .35f)},
                   stone);
        };
        step({out, -aside}, {out, aside}, {l, w}, {l, -w});
        step({out, aside}, {-out, aside}, {-l, w}, {l, w});
    }
    s.box({l * .4f, l * .4f + 1}, {.6f, 1.5f}, {height, ridge + .9f}, brick, 0);
    // Adds a thin part, which has only a front. `right` and `high` are half its size.
    const auto sheet = [&](vec3 middle, vec3 right, float high, const Paint& paint) {
        const vec3 up(0, 0, high);
        s.face({middle - right - up, middle + right - up, middle + right + up, middle - right + up}, paint);
    };
    for (const float side : {-1.f, 1.f}) {
        const float eaves = side * (w + over), low = height - .62f * over;
        const float end = side * (l + over);
        const vec3 up(0, 0, .25f), high(end, 0, ridge), farHigh(-end, 0, ridge), near(end, eaves, low),
            farNear(-end, eaves, low);
        s.face({high + up, near + up, farNear + up, farHigh + up}, roof);
        s.face({near + up, near, farNear, farNear + up}, roof);
        s.face({high + up, high, near, near + up}, roof);
        s.face({farHigh + up, farNear + up, farNear, farHigh}, roof);
        const int windows = length / 3.4f;
        for (int i = 0; i < windows; ++i) {
            const float x = length * (i + .5f) / windows - l;
            const auto board = [&](float half, float out, const Paint& paint) {
                sheet({x, side * (w + out), height - 1.9f}, {-side * half, 0, 0}, .7f, paint);
            };
            board(1, .04f, shutter);
            board(.5f, .07f, pane);
            board(.04f, .1f, plaster);
            s.box({x - .7f, x + .7f}, {side * w, side * (w + .16f)}, {height - 2.78f, height - 2.6f},
                  concrete, 0);
        }
        sheet({side * (l + .08f), 0, 1.5f}, {0, 1.5f * side, 0}, 1.5f, gate);
        sheet({side * (l + .06f), 0, height + .95f}, {0, .45f * side, 0}, .45f, gate);
    }
    Cover cover{std::move(s), {}};
    cover.wall({-l - plinth, l + plinth}, {-w - plinth, w + plinth});
    return cover;
}

// A block of rock in a quarry, with three steps on each side.
Cover terrace(float length, float width, float height, Dice& dice) {
    const float l = length / 2, w = width / 2, cut = 3.5f;
    const Cover::Outline outline{{l, w - cut},  {l - cut, w},  {cut - l, w},  {-l, w - cut},
                                 {-l, cut - w}, {cut - l, -w}, {l - cut, -w}, {l, cut - w}};
    // The faces are long, so that the random displacements below hardly tilt them. Tilted faces would look
    // like stripes in the low sun.
    std::vector<vec2> way;
    for (size_t i = 0; i < outline.size(); ++i) {
        const vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        const int steps = std::max(1.f, glm::distance(a, b) / 8);
        for (int k = 0; k < steps; ++k) way.push_back(glm::mix(a, b, float(k) / steps));
    }
    const float ledge = std::min(l, w) / 4;
    std::vector<Ring> rings(6);
    for (const vec2& p : way) {
        for (int step = 0; step < 3; ++step) {
            const float in = step * ledge + dice(0, .35f);
            const auto inside = [&](float by) { return p * (1.f - by / vec2(l, w)); };
            rings[2 * step].emplace_back(inside(in), height * step / 3 - .05f);
            rings[2 * step + 1].emplace_back(inside(in + dice(.3f, .6f)), height * (step + 1) / 3 - .05f);
        }
    }
    Cover cover{{}, {outline}};
    skin(cover.solid, rings, rock);
    return cover;
}

Cover tower(float radius, float height, Dice& dice) {
    Cover cover = mound(octagon(vec2(radius), 0, dice), height, {{0, 1}, {.9f, .86f}, {.92f, 1}, {1, 1}}, 0,
                        turret, dice);
    cover.solid.turn({{height - .05f, radius * 1.15f}, {height + radius * 1.3f, .05f}}, vec3(0), 2, tiles, 8);
    return cover;
}

// A tower of boards with a tub on top, from which salt water runs to the salt pans.
Cover brineTower(float radius, float height, Dice& dice) {
    Cover cover = mound(octagon(vec2(radius), 0, dice), height,
                        {{0, 1}, {.7f, .72f}, {.72f, 1.16f}, {1, 1.1f}}, 0, boards, dice);
    cover.solid.turn({{height - .05f, radius * 1.25f}, {height + radius * .6f, .05f}}, vec3(0), 2, slates, 8);
    return cover;
}

// The crane of a quarry, on a drum of stone. The parts that hang over the field are too high for the camera
// to collide with them.
Cover crane(float radius, float height, Dice& dice) {
    Cover cover = mound(octagon(vec2(radius), 0, dice), .5f * height,
                        {{0, 1}, {.84f, .9f}, {.86f, 1}, {1, 1}}, 0, turret, dice);
    const float deck = .5f * height, hook = 1.05f * height;
    const vec3 top(0, 0, 1.25f * height), tip(3.4f * radius, 0, 1.35f * height);
    Solid& s = cover.solid;
    s.box({-.95f * radius, -.2f * radius}, {-.4f * radius, .4f * radius}, {deck, deck + 2.2f}, boards, 0);
    strut(s, {0, 0, deck}, top, .3f, beam);
    strut(s, {.2f * radius, 0, deck + .3f}, tip, .24f, beam);
    strut(s, top, tip, .07f, beam);
    strut(s, top, {-radius, 0, deck + 1.6f}, .07f, beam);
    strut(s, {tip.x, 0, hook}, tip, .05f, beam);
    s.box({tip.x - .6f, tip.x + .6f}, {-.5f, .5f}, {hook - .9f, hook}, stone, 0);
    return cover;
}

// A bunker with a projecting roof, and sandbags on two of its sides.
Cover bunker(float radius, float height, bool plain, Dice& dice) {
    const auto outline = octagon(vec2(radius), .15f, dice);
    Cover cover =
        mound(outline, height, {{0, .9f}, {.6f, .88f}, {.62f, 1}, {.82f, 1}, {1, .62f}}, 0, bunkerWall, dice);
    const float size = .34f * radius;
    for (const int side : {3, 7}) {
        const vec2 a = outline[side], b = outline[(side + 1) % 8], along = glm::normalize(b - a);
        const Solid bag = sandbag(plain);
        // Begins at the top: all bags share the texture of the first one, which must be in the light.
        for (int i = 0; i < 5; ++i) {
            const vec2 at = (a + b) * .47f + along * size * .74f * (i < 2 ? i - .5f : i - 3.f);
            cover.solid.put(bag, vec3(at, i < 2 ? .21f * size : 0),
                            std::atan2(along.y, along.x) + (i % 2 ? .09f : -.09f), size);
        }
    }
    return cover;
}

float part(float value) { return value - std::floor(value); }

// Returns whether there is a beam at a place on a half-timbered wall; the rest is plaster. On a gable, the
// wall continues up to the ridge.
bool isTimber(vec2 on, vec2 half) {
    constexpr float Thick = .13f;
    const bool isGable = half.x < 5;
    const float foot = half.y + on.y, eaves = 2 * half.y - (isGable ? .62f * half.x : .55f),
                step = 2 * half.x / (isGable ? 4 : std::floor(2 * half.x / 3.4f)),
                aside = (part((on.x + half.x) / step + .5f) - .5f) * step, up = foot - .95f;
    if (up < 0) return false;
    if (up < 2 * Thick || std::abs(foot - eaves) < 1.2f * Thick) return true;
    if (foot > eaves)  // on a gable: struts below the ridge
        return std::abs(on.x) < Thick || std::abs(std::abs(on.x) - .8f * (foot - eaves) - .2f) < 1.2f * Thick;
    if (std::abs(aside) < Thick || half.x - std::abs(on.x) < 2 * Thick) return true;
    // Adds diagonal beams in the corners.
    const float corner = half.x - std::abs(on.x);
    return corner < .4f * step && std::abs(corner - .34f * step * up / (eaves - .95f)) < 1.1f * Thick;
}

// Returns how thick the ivy is at a place, from 0 to 1.
float ivy(vec3 at, float high) {
    const float leafy = clouds(at * vec3(.5f, .5f, .4f), 20) + .3f * (clouds(at * 3.f, 21) - .5f);
    return glm::smoothstep(.52f, .54f, leafy - .3f * at.z / high);
}
// Returns the colour of ivy, which differs from leaf to leaf.
vec3 ivyLeaves(vec3 at) {
    const float leaf = clouds(at * 6.f, 24);
    return glm::mix(rgb(0x2C4428), rgb(0x64823C), glm::smoothstep(.3f, .7f, leaf));
}

}  // namespace

bool isMasonry(const Paint& paint) {
    constexpr std::array Walls{&concrete, &stone,  &plaster, &bunkerWall,
                               &masonry,  &turret, &shelled, &rubble};
    return std::ranges::find(Walls, &paint) != Walls.end();
}

Cover makeCover(const Json& recipe, Dice& dice, bool plain) {
    const std::string& kind = recipe["kind"].text();
    const Json& size = recipe["size"];
    const auto number = [&](size_t i) { return float(size[i].number()); };
    if (kind == "ruin") return ruin(number(0), number(1), number(2), plain, dice);
    if (kind == "house")
        return house(number(0), number(1), number(2), recipe["color"].text() == "stone", dice);
    if (kind == "terrace") return terrace(number(0), number(1), number(2), dice);
    if (kind == "tower") return tower(number(0), number(1), dice);
    if (kind == "brine tower") return brineTower(number(0), number(1), dice);
    if (kind == "crane") return crane(number(0), number(1), dice);
    if (kind == "container") return container(recipe["color"].text() == "teal", size.number(), plain);
    if (kind == "barrier") return barrier(size.number(), plain, dice);
    if (kind == "sandbags") return sandbags(size.number(), plain, dice);
    if (kind == "wall") return lowWall(size.number());
    if (kind == "rock") {
        return mound(octagon({number(0) / 2, number(1) / 2}, .3f, dice), number(2),
                     {{0, 1}, {.56f, .94f}, {.6f, .72f}, {1, .62f}}, .07f, rock, dice);
    }
    if (kind == "bunker") return bunker(number(0), number(1), plain, dice);
    throw Error("no cover is named " + kind);
}

namespace {

// Paints one spot of an object that tanks hide behind. Its model has few faces, so details are painted on it.
// `color` is the result so far; `rim` is the distance from the face's sides and its top.
struct Coat {
    const Atlas::Spot& spot;
    const vec3& p = spot.at;
    const bool upright = std::abs(spot.normal.z) < .6f;
    const vec2 on = spot.on, half = spot.half, rim{half.x - std::abs(on.x), half.y - on.y};
    const float foot = half.y + on.y;
    vec3 color = spot.paint.color;

    void cover(uint32_t with, float share) { color = glm::mix(color, rgb(with), share); }
    static float chance(float a, float b) { return part(std::sin(a * 12.9f + b * 7.3f) * 43.7f); }
    // Paints rows of stones or bricks. `joint` is the brightness of the joints, and `differ` how much the
    // stones differ in brightness.
    void courses(float length, float height, float joint, float differ) {
        const float course = std::floor(p.z / height), block = on.x / length + course * .5f;
        color *= part(p.z / height) < .13f || part(block) < .13f * height / length
                     ? joint
                     : 1 - differ / 2 + differ * chance(std::floor(block), course);
    }
    // Shows old bricks where the plaster has come off. Their colour is dull, so that tanks stand out.
    void unplaster(float share) {
        const vec3 whole = color;
        color = rgb(0x98836C);
        if (upright) courses(.7f, .36f, .84f, .18f);
        color = glm::mix(whole, color, share);
    }

    void sheets() {
        const bool isEnd = half.x < 2;
        const float edge = std::min(rim.x, std::min(rim.y, foot));
        // A factor for the colour: ribs, bars and edges are brighter than the gaps between them.
        float relief = 1;
        const bool isCorner = upright && rim.x < .24f && std::min(rim.y, foot) < .2f,
                   isFrame = !isCorner && edge < .15f;
        if (isCorner) {
            // The metal corners by which a crane lifts a container.
            const vec2 hole = (vec2(rim.x, std::min(rim.y, foot)) - vec2(.12f, .1f)) / vec2(.07f, .045f);
            cover(0x5A5F5E, .85f);
            relief = glm::length(hole) < 1 ? .3f : std::min(rim.x, rim.y) < .035f ? 1.5f : 1;
        } else if (isFrame) {
            relief = edge < .03f ? 1.7f : edge > .125f ? .62f : foot < .15f ? .8f : 1.2f;
        } else if (!upright) {
            const float rib = part(on.x / .6f);
            relief = rib < .08f ? 1.2f : rib < .3f ? .8f : rib < .38f ? .66f : 1.04f;
        } else if (isEnd) {
            // Two doors, each with two bars from top to bottom, hinges and a handle.
            const float door = std::abs(on.x), bar = std::min(std::abs(door - .3f), std::abs(door - .74f)),
                        side = on.x < 0 ? -1 : 1,
                        beside =
                            std::min(std::abs(on.x - side * .3f - .07f), std::abs(on.x - side * .74f - .07f));
            const bool isHandle = door > .3f && door < .74f && std::abs(on.y + .25f) < .035f;
            relief = door < .03f                                     ? .3f
                     : bar < .035f || isHandle                       ? 1.6f
                     : bar < .085f && part(on.y / .8f + .2f) < .12f  ? 1.35f
                     : beside < .04f || std::abs(on.y + .32f) < .03f ? .55f
                     : rim.x < .27f && part(on.y / .55f) < .16f      ? 1.45f
                                                                     : .94f;
        } else {
            const float rib = part(on.x / .46f);
            relief = rib < .3f    ? 1.1f
                     : rib < .42f ? .56f
                     : rib < .5f  ? .68f
                     : rib < .8f  ? .84f
                     : rib < .92f ? 1.5f
                                  : 1.22f;
            if (rim.y < .26f) relief *= .72f;  // in the shadow of the frame
            // Some containers have the faded sign of a firm.
            const float which = chance(std::floor(glm::dot(p, spot.normal) * 3), std::floor(p.z / 2.6f)),
                        aside = which < .3f ? 1.5f : -1.5f;
            const vec2 sign = glm::abs(on - vec2(aside, .25f)),
                       line = glm::abs(on - vec2(-.8f * aside, .25f));
            if (which < .6f && ((sign.x + sign.y < .75f && sign.x + sign.y > .3f) ||
                                (line.x < 1 && line.y < .42f && line.y > .16f)))
                cover(0xD8D0BC, .5f);
            if (which > .8f && on.y < -.3f && on.y > -.75f) cover(0xD8D0BC, .4f);
        }
        // Rust has spread from the bottom, with primer around it, and runs down from the upper edge.
        const float worn = clouds(p * vec3(1.7f, 1.7f, 1.3f), 14) + .12f * (clouds(p * 7.f, 33) - .5f) +
                           .2f * glm::smoothstep(.7f, 0.f, foot) + (isFrame ? .02f : 0),
                    run = clouds(vec3(on.x * 6, p.z * .3f, half.x), 27) - .3f * rim.y;
        if (worn > .67f) cover(0xB49A80, .45f);
        if (upright) cover(0x6A4A38, .7f * glm::smoothstep(.44f, .48f, run));
        if (worn > .69f) color = glm::mix(rgb(0x523A2E), rgb(0x85583A), clouds(p * 5.f, 34));
        color *= relief;
    }
    void stones() {
        courses(1.1f, .48f, .84f, .12f);
        if (half.y < 1 && rim.y < .2f) cover(0xD2C8AE, .6f);  // the top row of the wall
    }
    void towerStones() {
        courses(.95f, .55f, .78f, .3f);
        const int side = std::lround(std::atan2(spot.normal.y, spot.normal.x) / glm::quarter_pi<float>());
        if (half.y > 1.5f) {
            if (rim.x < (part(p.z / 1.1f) < .5f ? .5f : .28f)) color *= 1.16f;  // corner stones
            // Paints a white band below the roof, slits for the stairs, and a door.
            if (rim.y < 1.5f) cover(rim.y > 1.2f ? 0x5E6A70 : 0xCFC6B2, .75f);
            const float floor = part((p.z + 1.1f * (side & 3)) / 4.4f) * 4.4f;
            if (side % 2 == 0 && rim.y > 1.8f && foot > 2.6f && floor < 1.3f && std::abs(on.x) < .34f)
                color = std::abs(on.x) > .2f || floor < .16f ? rgb(0xC6BCA6) : rgb(0x3C4450);
            if (side == 3 && foot < 2.3f && std::abs(on.x) < .6f)
                color = std::abs(on.x) > .46f || foot > 2.15f ? rgb(0xC6BCA6) : brownGate.color;
        } else {
            color = rgb(0xC4BAA4);
        }
    }
    void planks() {
        const float board = std::floor(on.x / .64f);
        color *= part(on.x / .64f) < .2f ? .74f : .88f + .24f * chance(board, std::floor(half.y));
        if (half.y > 3) {
            // A frame holds the planks. Salt water that ran down from the tub has left white stains.
            if (rim.x < .2f || part(foot / 3) < .08f) cover(0x5E4C40, .85f);
            const float run = clouds(vec3(on.x * 2.4f, p.z * .16f, half.x), 35) - .03f * rim.y;
            cover(0xE4DED0, .7f * glm::smoothstep(.34f, .48f, run));
        } else if (half.y > 1.5f && part(foot / 1.1f + .3f) < .14f) {
            cover(0x3E3C40, .9f);  // metal rings around the tub
        }
    }
    void brokenPlaster() {
        // Bricks are visible where the plaster has come off, and on the broken edges.
        const float bare = clouds(vec3(on.x * .6f, p.z * .7f, p.x * .1f), 16) + (rim.y < .4f ? .3f : 0);
        unplaster(upright ? glm::smoothstep(.55f, .6f, bare) : 1);
    }
    void houseWall() {
        const float bare = clouds(vec3(on.x * .35f, p.z * .5f, half.x), 17);
        if (foot < .95f) {
            cover(0x9C8C7C, .8f);
            courses(.8f, .32f, .8f, .2f);
        } else if (isTimber(on, half)) {
            color = rgb(0x6E5443) * (.88f + .24f * clouds(p * vec3(3, 3, 1), 22));
        } else {
            color *= .94f + .12f * clouds(p * .7f, 23);
            unplaster(glm::smoothstep(.62f, .67f, bare));
        }
        // There is deep shadow below the roof, whose edge rises to the ridge on a gable.
        const float eaves = half.x < 5 ? rim.y - .62f * std::abs(on.x) : rim.y;
        color *=
            glm::mix(vec3(.52f, .5f, .58f), vec3(1.02f, 1, .96f),
                     .75f * glm::smoothstep(.62f, .72f, eaves) + .25f * glm::smoothstep(.5f, 1.8f, eaves));
    }
    void glass() {
        // Half of the windows on the shaded sides are lit by a lamp; all others reflect the sky.
        const float window = glm::dot(p, vec3(-spot.normal.y, spot.normal.x, 0)) - on.x;
        color = spot.whole.r < 1 && chance(std::round(window), std::round(glm::dot(p, spot.normal))) < .5f
                    ? rgb(0xFFC070) * 1.7f
                    : glm::mix(color, rgb(0x8098A4), .6f * glm::smoothstep(-.3f, .6f, on.y + .5f * on.x));
    }
    void hatch() {
        // A hatch of two boards in a frame.
        color *= std::min(rim.x, std::min(rim.y, foot)) < .12f ? .72f : std::abs(on.x) < .04f ? .6f : 1.15f;
    }
    void gate() {
        color *= part(on.x / .5f) < .12f ? .8f : .95f + .12f * chance(std::floor(on.x / .5f), 1);
        const float brace = std::abs(on.y - 1.1f * (std::abs(on.x) - .75f) / .6f);
        if (std::min(rim.x, rim.y) < .17f || std::abs(on.x) < .07f)
            cover(0xC8BDA6, .8f);
        else if (brace < .14f)
            color *= 1.25f;
    }
    void slab() {
        if (std::min(rim.x, rim.y) < .1f)
            color *= 1.3f;
        else if (upright && rim.y < .5f && half.y > .5f)
            cover(part((on.x + on.y) / .76f) < .5f ? 0xD0A040 : 0x4C4844, .85f);
        else if (upright && half.y > .5f && std::abs(std::abs(on.x) - .5f) < .09f && std::abs(on.y) < .09f)
            cover(0x2C2C30, .8f);  // hole by which a crane lifts the block
        // Adds chips from shots, stripes from rain, and moss that grows up from the foot.
        cover(0xC0B6A2, .7f * glm::smoothstep(.7f, .73f, clouds(p * 2.6f, 29)));
        if (upright) {
            color *= 1 - .3f * glm::smoothstep(.45f, .7f, clouds(vec3(on.x * 3, p.z * .3f, p.x), 30));
            cover(0x68743E, .7f * glm::smoothstep(.5f, .6f, clouds(p * 1.6f, 31) + .24f - .4f * foot));
        }
    }
    void heap() {
        const vec3 lump = glm::floor(p / .6f);
        color *= .88f + .24f * chance(lump.x + 3.1f * lump.z, lump.y);
    }
    void roofing() {
        // Each row of tiles ends in a bright edge, which casts a shadow on the next row.
        constexpr float Course = .56f;
        const float row = std::floor(foot / Course), tile = std::floor(on.x / .5f + .5f * row),
                    up = part(foot / Course);
        color *= (up > .8f ? .66f : up < .24f ? 1.2f : 1) * (.9f + .2f * chance(tile, row));
        if (half.x > 3) {
            color *= glm::mix(.86f, 1.1f, foot / (2 * half.y));
            if (foot < .3f) color *= 1.35f;
            if (rim.y < .3f || rim.x < .25f) color *= 1.3f;
            if (chance(tile * 3, row) > .965f) color *= 1.25f;  // a tile that has been replaced
            cover(0x7C7C4C,
                  .45f * glm::smoothstep(.56f, .7f, clouds(p * .55f, 18) + (foot < 1.2f ? .1f : 0)));
        }
    }
    void sacking() {
        color *= std::min(rim.x, foot) < .07f ? .68f : 1;  // dark where two bags meet
    }
    void sods() {
        // Grass that is thin in places, and brighter where it bends down at the rim.
        color = glm::mix(rgb(0x3E502C), rgb(0x636A36),
                         glm::smoothstep(.4f, .6f, clouds(p * vec3(1.1f, 1.1f, 0), 19)));
        if (foot < .3f + .5f * clouds(p * vec3(3, 3, 0), 26)) color *= 1.2f;
    }
    void bunkerWalls() {
        const int side = std::lround(std::atan2(spot.normal.y, spot.normal.x) / glm::quarter_pi<float>());
        const vec2 slit = glm::abs(on - vec2(0, .36f * half.y)) - half * vec2(.62f, .24f);
        const bool hasSlit = side % 2 == 0;
        if (half.y < .5f) {  // the rim of the roof, over which grass hangs
            const float blades = .1f + .5f * clouds(vec3(on.x * 7, side, 0), 26);
            color = rim.y < blades ? rgb(0x4A5E34) * (.8f + .7f * rim.y)
                                   : color * (rim.y < blades + .1f ? .8f : 1.2f);
        } else if (hasSlit && std::max(slit.x, slit.y) < .16f) {
            color =
                std::max(slit.x, slit.y) < 0 ? rgb(0x1C2024) : color * (on.y > .36f * half.y ? .7f : 1.4f);
        } else {
            color *= part(p.z / .42f) < .14f ? .8f : .94f + .1f * chance(std::floor(p.z / .42f), side);
            if (rim.x < .12f) color *= 1.25f;
            // Rain has washed dirt out of the slits and down the wall.
            if (hasSlit && slit.x < 0 && on.y < 0)
                cover(0x5E5648,
                      .5f * glm::smoothstep(.35f, .6f, clouds(vec3(on.x * 3, p.z * .3f, side), 28)));
            if (!hasSlit && std::abs(on.y) < .3f * half.y && std::abs(on.x) < .6f * half.x)
                cover(part((on.x + on.y) / .9f) < .5f ? 0xC8A050 : 0x4C4844, .55f);
        }
    }
    void cliff() {
        // Rock in slightly uneven layers, with some vertical cracks.
        const float high = p.z / 1.7f + .4f * std::sin(.21f * p.x + .17f * p.y), bed = std::floor(high),
                    along = on.x / 5.5f + chance(bed, 1) + .06f * std::sin(5 * high),
                    block = std::floor(along), tone = .6f * chance(bed, 0) + .4f * chance(bed, block),
                    split =
                        std::min(part(along), 1 - part(along)) * 5.5f + (chance(block, bed) < .4f ? 1 : 0);
        // Rock that the low sun doesn't reach is lit by the pale floor of the quarry.
        color *= glm::mix(1.15f, .88f, glm::smoothstep(.5f, 1.6f, spot.whole.r));
        if (upright)
            color *= glm::mix(vec3(.78f, .77f, .84f), vec3(1.1f, 1.07f, 1), tone) *
                     (rim.y < .25f ? 1.14f : 1) * (1 - .2f * glm::smoothstep(.2f, .05f, split)) *
                     (1 - .14f * glm::smoothstep(.18f, .04f, part(high)));
        else  // grass has settled on the ledges
            cover(0x8A9150, .85f * glm::smoothstep(.4f, .47f, clouds(p * vec3(.3f, .3f, 0), 19)));
    }

    void weather() {
        const Paint* const paint = &spot.paint;
        // Adds traces of rain on the walls, and splashes of earth near the ground.
        constexpr std::array Boards{&boards, &brownGate, &blueGate, &panel, &oldPanel};
        const bool isBuilt = isMasonry(*paint) || std::ranges::find(Boards, paint) != Boards.end();
        if (!upright || (!isBuilt && paint != &rock)) return;
        // Walls get brighter towards the top, so that they seem to stand firmly on the ground.
        color *= glm::mix(vec3(.84f, .82f, .86f), vec3(1.1f, 1.08f, 1.04f), glm::smoothstep(0.f, 3.5f, p.z));
        if (isBuilt && half.y > 1)
            color *= 1 - .1f * glm::smoothstep(.56f, .7f, clouds(vec3(on.x * 2.2f, p.z * .3f, half.x), 14));
        const float spattered = glm::smoothstep(.9f, .1f, p.z + .8f * (clouds(p * 1.1f, 15) - .5f));
        color *= glm::mix(vec3(1), vec3(.78f, .72f, .64f), spattered);
        if (paint == &turret || paint == &plaster || paint == &masonry || paint == &shelled) {
            const float high = paint == &turret ? 9 : 5;
            color *= 1 - .35f * ivy(p + vec3(0, 0, .2f), high);  // the shadow of the ivy
            color = glm::mix(color, ivyLeaves(p), ivy(p, high));
        }
    }
};

}  // namespace

vec3 coverColor(const Atlas::Spot& spot) {
    Coat coat{spot};
    const Paint* const paint = &spot.paint;
    const bool upright = coat.upright;
    const vec2 half = coat.half;
    if (paint == &teal || paint == &drab)
        coat.sheets();
    else if (upright && paint == &masonry)
        coat.stones();
    else if (upright && paint == &turret)
        coat.towerStones();
    else if (paint == &boards && upright)
        coat.planks();
    else if (paint == &shelled)
        coat.brokenPlaster();
    else if (paint == &plaster && upright && half.y > 1)
        coat.houseWall();
    else if (paint == &pane && half.x > .3f)
        coat.glass();
    else if ((paint == &brownGate || paint == &blueGate) && half.x < 1)
        coat.hatch();
    else if (paint == &brownGate || paint == &blueGate)
        coat.gate();
    else if (paint == &panel || paint == &oldPanel)
        coat.slab();
    else if (paint == &rubble)
        coat.heap();
    else if (paint == &tiles || paint == &slates)
        coat.roofing();
    else if (paint == &sack)
        coat.sacking();
    else if (paint == &bunkerWall && !upright)
        coat.sods();
    else if (paint == &bunkerWall)
        coat.bunkerWalls();
    else if (paint == &rock)
        coat.cliff();
    if (spot.edge) coat.color *= 1.12f;
    coat.weather();
    return coat.color;
}
