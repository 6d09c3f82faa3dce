/*
 * Builds the stage sets for pages: a hall with a lit stage, a yard for a salute and an apron for
 * battle results, each with ground, lamps, haze and sky. An Air describes a sky; skyOf paints it
 * once to a texture, with fireworks on top, and returns a function that looks directions up in it.
 * The solids mostly share the look `plain`, which chooses what glows or has a pattern by the
 * address of the paint. Ground looks take the mist's colour from the same Air where the yards are
 * open, so that ground and sky meet without a seam at the horizon.
 */
#include "Parade.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/norm.hpp>
#include <span>

#include "tools/models/AllCores.h"
#include "tools/models/Cloud.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/ModelRenderer.h"

namespace {

constexpr float Back = -32, Wide = 12.5f;  // x of the back wall; distance of the side walls from the middle
constexpr float Beside = 7.4f, Between = 10;  // distances of the pillars from the middle and from each other
constexpr float BannerHalf = 1.15f, BannerLow = 3.9f, BannerHigh = 8.8f;

// `plain` and the looks in addParade compare addresses of these paints, so a copy with the same
// colour would lose its glow or pattern. Components above 1 are for parts that shine.
const Paint concrete{rgb(0x262C33)}, wall{rgb(0x2C363E), .2f}, girder{rgb(0x1A2228), .2f},
    cloth{rgb(0x305E46)}, festive{rgb(0xF0A040)}, pole{rgb(0xD9A441), .9f}, steel{rgb(0x454D52), .5f},
    foot{rgb(0x23292D)}, top{rgb(0x23282C), .4f}, lamp{vec3(4.2f, 1.05f, .1f)}, ring{vec3(6, 1.7f, .2f)},
    inlay{vec3(4.4f, 1.7f, .35f)};

// Returns the colour of a place on a banner, which has three chevrons between two upright stripes.
vec3 bannerColor(vec2 p, const Paint& ground) {
    // Adding .55 per metre sideways bends lines of equal height into chevrons that peak in the
    // middle. There they cover 5.8 to 6.15, 6.5 to 6.85 and 7.2 to 7.55 m: the first half of each
    // .7 m.
    const float side = std::abs(p.x) / BannerHalf, height = p.y - BannerLow - 1.9f + .55f * std::abs(p.x);
    const bool isChevron = side < .62f && height > 0 && height < 2.1f && glm::fract(height / .7f) < .5f;
    return isChevron || (side > .8f && side < .9f)
               ? &ground == &cloth ? rgb(0xF0912E) : rgb(0x5A1410)
               : ground.color * (.8f + .2f * std::sin(p.x * 5 + p.y * .6f));
}

// The parameter hides the paint of the same name. It has to stay a reference to `cloth` or
// `festive` themselves, since `plain` checks the address.
Solid banner(const Paint& cloth) {
    Solid s;
    constexpr int Folds = 10;
    // Neighbouring strips ask for the same index at their common edge, so the folds join without
    // gaps.
    const auto deep = [](int i) { return .1f * std::sin(i * 1.4f); };
    for (int i = 0; i < Folds; ++i) {
        const float a = BannerHalf * (2.f * i / Folds - 1), b = BannerHalf * (2.f * (i + 1) / Folds - 1);
        // The lower edge is at 3.9 m on both sides and at 4.6 m in the middle, which cuts a notch
        // into the banner.
        const auto low = [](float y) { return BannerLow + .7f * (1 - std::abs(y) / BannerHalf); };
        s.face({{deep(i), a, low(a)},
                {deep(i + 1), b, low(b)},
                {deep(i + 1), b, BannerHigh},
                {deep(i), a, BannerHigh}},
               cloth);
    }
    s.box({-.06f, .06f}, {-BannerHalf - .2f, BannerHalf + .2f}, {BannerHigh, BannerHigh + .12f}, pole, 0);
    return s;
}

RayTracedScene::Surface plain(const Atlas::Spot& spot) {
    const vec3& color = spot.paint.color;
    const auto line = [](float off, float half) { return std::exp(-off * off / (half * half)); };
    // Glowing parts have soft edges, since hard ones would show steps.
    if (&spot.paint == &ring) return {linear(top.color), color * line(spot.at.z - .15f, .035f)};
    // The glow peaks at a radius of 3.38 m, halfway between the top's edge at 3.3 and the inlay's
    // at 3.46, and has practically vanished at both.
    if (&spot.paint == &inlay)
        return {linear(top.color), color * line(glm::length(vec2(spot.at)) - 3.38f, .02f)};
    if (&spot.paint == &cloth || &spot.paint == &festive) {
        // The pattern is laid out in the banner's own coordinates, before it is placed, so it
        // moves and shrinks along with the banner.
        const vec3 seen = .7f * linear(bannerColor({spot.at.y, spot.at.z}, spot.paint));
        // Festive banners let the light of the sunset through.
        return {.color = seen, .glow = &spot.paint == &festive ? .55f * seen : vec3(0)};
    }
    return {linear(color), vec3(0), spot.paint.gloss};
}

vec3 plateColor(vec2 p) {
    const vec2 plate(p.x + 1.7f, p.y);  // shifted, so that no joint lies along the picture's lower edge
    // Distance from the plate's middle, up to 1.7 m. What lies beyond 1.68 is joint, so a joint is
    // 4 cm wide in all. Unlike bannerColor, this function returns linear colour.
    const vec2 inPlate = glm::abs(plate - 3.4f * glm::round(plate / 3.4f));
    const float joint = std::max(inPlate.x, inPlate.y) > 1.68f ? .6f : 1;
    return linear(concrete.color * joint * (1 + .1f * glm::simplex(p * .5f)));
}

// The stage that a prize is shown on, with light under its rim.
Solid stage() {
    Solid s;
    constexpr int Round = 120;
    // Each profile point is a height and a radius. The foot draws in to 3.4 m, so that the glowing
    // ring at 3.62 m sits below the steel rim, which reaches out to 3.74 m.
    s.turn({{0, 3.95f}, {.1f, 3.9f}, {.1f, 3.4f}}, vec3(0), 2, foot, Round);
    s.turn({{.1f, 3.62f}, {.2f, 3.62f}}, vec3(0), 2, ring, Round);
    s.turn({{.2f, 3.66f}, {.24f, 3.74f}, {.44f, 3.74f}, {.5f, 3.66f}}, vec3(0), 2, steel, Round);
    // Inlay and top end 3 and 6 mm above the steel, so that no two surfaces share a height.
    s.turn({{.4f, 3.46f}, {.503f, 3.46f}}, vec3(0), 2, inlay, Round);
    s.turn({{.4f, 3.3f}, {.506f, 3.3f}}, vec3(0), 2, top, Round);
    return s;
}

}  // namespace

void addBanner(RayTracedScene& scene, const mat4& place, bool isFestive) {
    // Lowers the banner by its own height first, so that its upper edge lies at the origin of
    // `place`; a scale in `place` therefore keeps that edge where it is.
    scene.add(banner(isFestive ? festive : cloth), glm::translate(place, vec3(0, 0, -BannerHigh)), plain);
}

void addMast(RayTracedScene& scene, vec3 top, float behind) {
    addBanner(scene, glm::translate(mat4(1), top), true);
    Solid mast;
    mast.turn({{0, .09f}, {top.z + .5f, .06f}}, {top.x + behind, top.y, 0}, 2, pole, 8);
    scene.add(mast, mat4(1), plain);
}

namespace {

// Positions in the sky lie on a plane one metre in front of the camera: x to the right, y above the horizon.
constexpr vec2 SkySize{2, .7f};
// With SkySize this makes a texture of 2400 by 840 pixels.
constexpr float SkyPixels = 1200;  // pixels per metre

struct Firework {
    vec2 at;
    float size;
    vec3 color;
};
constexpr vec3 Gold{1.5f, .6f, .12f}, Blue{.2f, .55f, 1.5f}, Red{1.6f, .22f, .2f};
const Firework Fireworks[]{{{-.4f, .27f}, .145f, Gold},
                           {{.47f, .27f}, .11f, Blue},
                           {{.33f, .35f}, .045f, Red},
                           {{-.68f, .2f}, .09f, Red},
                           {{.74f, .24f}, .13f, Gold}};
// Fireworks in the parts of the sky that a result page leaves free.
const Firework LowFireworks[]{{{-.44f, .075f}, .055f, Gold},
                              {{-.3f, .06f}, .035f, Blue},
                              {{-.2f, .2f}, .06f, Gold},
                              {{.2f, .19f}, .05f, Red},
                              {{.4f, .07f}, .05f, Gold}};

// The defaults are the salute's evening sky. Its ground reads `mist` from a default Air too, so
// changing that value changes both.
struct Air {
    vec3 low{1.3f, .4f, .1f}, middle{.3f, .085f, .13f}, high{.025f, .04f, .13f}, top{.006f, .011f, .04f};
    vec3 cloud{1.4f, .38f, .2f};  // colour of clouds in the sunlight
    vec3 mist{.8f, .3f, .2f};     // colour of the air just above the horizon
    vec3 sun{0};
    vec2 sunAt{0};
    float steep = 1;                                  // how quickly the colours change upwards
    std::span<const Firework> fireworks = Fireworks;  // if empty, there are no searchlights either
};

// Adds a soft spot of light. `at` is a position in the sky, but `radius` is in pixels. The spot is
// cut off at 2.5 radii, where less than a 500th of the light is left, and the clamps keep it
// within the texture.
void shine(Texture& sky, vec2 at, float radius, vec3 light) {
    const vec2 middle = SkyPixels * (at + vec2(SkySize.x / 2, 0)), size(sky.width - 1, sky.height - 1);
    const glm::ivec2 from(glm::clamp(middle - 2.5f * radius, vec2(0), size)),
        to(glm::clamp(middle + 2.5f * radius + 1.f, vec2(0), size));
    for (int y = from.y; y <= to.y; ++y) {
        for (int x = from.x; x <= to.x; ++x) {
            const float far = glm::distance2(vec2(x, y), middle) / (radius * radius);
            sky.at(x, y) += vec4(light * std::exp(-far), 0);
        }
    }
}

// Draws sparks that fly apart in all directions, leave glittering trails and have begun to fall.
void burst(Texture& sky, const Firework& one, Dice& dice) {
    const float size = one.size * SkyPixels;
    shine(sky, one.at, .45f * size, .12f * one.color);
    shine(sky, one.at, .1f * size, .5f * one.color + .15f);
    for (int i = 0; i < 90; ++i) {
        const float far = dice(.8f, 1);
        const vec2 way = far * vec2(dice.direction());
        // Place of a spark at time t, from 0 to 1. The fall grows with the square of t and reaches
        // .22 of the firework's size at the end.
        const auto after = [&](float t) { return one.at + one.size * (t * way - vec2(0, .22f * t * t)); };
        // Moves on by about one pixel at a time, so that the trail has no gaps: a size of .145 is
        // 174 pixels and takes about 123 steps. Squaring the dice below keeps bright glints rare.
        for (float t = .15f; t < 1; t += 1.2f / size) {
            const float glitter = dice();
            shine(sky, after(t), .5f + .7f * t, 1.2f * t * t * glitter * glitter * one.color);
        }
        shine(sky, after(1), 1.7f, 1.1f * one.color + .2f);
    }
}

// Stacks the sky from back to front: gradient, glow of the sun, clouds, the sun's disc,
// searchlights, two ridges and mist. The order matters, since each layer adds to or covers what
// came before; the disc follows the clouds so that they do not dim it, and the ridges can still
// hide it.
vec3 skyAt(const Air& air, vec2 p) {
    const float up = air.steep * p.y;
    vec3 color = glm::mix(air.low, air.middle, glm::smoothstep(0.f, .12f, up));
    color = glm::mix(color, air.high, glm::smoothstep(.06f, .32f, up));
    color = glm::mix(color, air.top, glm::smoothstep(.25f, .7f, up));
    const vec2 off = p - air.sunAt;
    // The noise for the rays depends on this angle alone, so a ray keeps its strength all along.
    // The angle is measured from straight up, which puts its jump from π to -π below the sun.
    const float near = glm::length(off), turn = std::atan2(off.x, off.y);
    const float rays = glm::simplex(vec2(3.5f * turn, 2)) + .6f * glm::simplex(vec2(11 * turn, 7));
    color += air.sun * (.3f * std::exp(-5 * near) * (1 + .5f * rays * glm::smoothstep(.03f, .2f, near)) +
                        .5f * std::exp(-18 * near));
    // Treats the clouds as a level layer seen from below: the factor is about 11 at the horizon
    // and 1.3 at the top, so they crowd together in the distance. The .09 keeps it finite at the
    // horizon.
    const float far = 1 / (std::max(p.y, 0.f) + .09f);
    const CloudLayer clouds({.5f * p.x * far, .55f * far});
    color = glm::mix(
        color,
        glm::mix(color * .45f, air.cloud * std::exp(-7.5f * p.y), glm::smoothstep(-.1f, .3f, clouds.edge)),
        .85f * glm::smoothstep(0.f, .45f, clouds.dense) * glm::smoothstep(.03f, .1f, p.y) *
            glm::smoothstep(.6f, .2f, p.y));
    color += air.sun * 6.f * glm::smoothstep(.034f, .028f, near);
    // Each entry is the foot of a beam and its lean per unit of height; mirroring gives six beams.
    for (const float side : {-1.f, 1.f}) {  // searchlights
        for (const vec2& from : {vec2(.16f, .42f), {.52f, -.12f}, {.74f, .2f}}) {
            if (air.fireworks.empty()) break;
            const float off = std::abs(side * p.x - from.x - from.y * p.y);
            color +=
                vec3(.12f, .15f, .2f) * glm::smoothstep(.012f + .05f * p.y, 0.f, off) * std::exp(-2.5f * p.y);
        }
    }
    const auto over = [&](float ridge) { return glm::smoothstep(-.0015f, .0015f, p.y - ridge); };
    // The further ridge, higher and paler. The nearer one is drawn after it and covers its lower
    // part.
    color = glm::mix(.25f * air.mist, color,
                     over(.035f + .012f * std::sin(9 * p.x + 1) + .005f * std::sin(31 * p.x)));
    color = glm::mix(.05f * air.mist, color,
                     over(.017f + .01f * std::sin(13 * p.x + 4) + .002f * std::sin(67 * p.x)));
    return glm::mix(color, air.mist, std::exp(-90 * p.y));
}

// Paints the sky to a texture, since computing it for each ray would be too slow. The first row is the
// horizon.
Texture painted(const Air& air) {
    Texture sky(int(SkySize.x * SkyPixels), int(SkySize.y * SkyPixels));
    // The rows do not depend on each other and overwrite their pixels, so they can run in
    // parallel. The bursts add light, overlap and share one dice; they have to follow when all
    // rows are done, one after another.
    onAllCores(sky.height, [&](int y) {
        for (int x = 0; x < sky.width; ++x)
            sky.at(x, y) = vec4(skyAt(air, vec2(x, y) / SkyPixels - vec2(SkySize.x / 2, 0)), 1);
    });
    Dice dice(3);
    for (const Firework& one : air.fireworks) burst(sky, one, dice);
    return sky;
}

std::function<vec3(vec3)> skyOf(const Air& air) {
    // Paints when skyOf is called; the returned function owns the texture, so later lookups cost
    // only a sample.
    return [sky = painted(air)](vec3 way) {
        if (way.z < -.2f) return vec3(0);  // no light comes from below
        // Projects the direction onto the plane one metre ahead: (-1, .5, .35) lands at (.75, .5)
        // of the texture. The max avoids a division by zero for directions sideways or back, and
        // the clamp then gives them the colour at the edge.
        const vec2 at = vec2(way.y, way.z) / std::max(-way.x, .01f) / SkySize + vec2(.5f, 0);
        return vec3(sample(sky, glm::clamp(at, .001f, .999f)));
    };
}

// Expects three numbers and takes them as they are, without linear(), so they may exceed 1.
vec3 light(const Json& color) {
    const auto& parts = color.array();
    return {parts[0].number(), parts[1].number(), parts[2].number()};
}

}  // namespace

void addParade(RayTracedScene& scene) {
    Solid hall;
    hall.box({Back - 1, Back}, {-40, 40}, {14, 40}, wall, 0);
    // Drops the lamps that the scene came with; its own are added at the end.
    scene.lamps.clear();
    for (const float side : {-1.f, 1.f}) {
        hall.box({Back - 1, Back}, {side * 7.3f, side * 40}, {0, 40}, wall, 0);
        hall.box({Back, 30}, {side * Wide, side * (Wide + 1)}, {0, 40}, wall, 0);
        // Pillars stand at x = -4, -14 and -24. The last pair is built but gets no banners,
        // because of the `continue`.
        for (float x = -4; x > Back; x -= Between) {
            hall.box({x - .5f, x + .5f}, {side * Beside, side * (Beside + .9f)}, {0, 40}, girder, .05f);
            if (x < -20) continue;
            const mat4 place = glm::translate(mat4(1), vec3(x - 4, side * 6.1f, 5.9f));
            addBanner(scene, glm::scale(place, vec3(.74f)), true);
        }
    }
    scene.add(hall, mat4(1), [](const Atlas::Spot& spot) {
        RayTracedScene::Surface surface = plain(spot);
        if (&spot.paint == &girder)  // lit from below
            surface.glow = vec3(.2f, .09f, .03f) * std::exp(-.45f * spot.at.z);
        // Only the faces turned towards the viewer glow. The light falls to about .58 at 5 m from
        // its centre and to .11 at 10 m.
        if (&spot.paint == &wall && spot.normal.x > .5f)  // evening light behind the stage
            surface.glow =
                vec3(1.3f, .62f, .2f) * std::exp(-.022f * glm::distance2(spot.at, vec3(Back, 0, 5)));
        return surface;
    });
    scene.add(stage(), mat4(1), plain);
    Solid ground;
    ground.sheet({400, 400}, 40, concrete);
    scene.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        const vec3 mist = vec3(.8f, .3f, .08f) * glm::smoothstep(Back, -180.f, spot.at.x);
        return RayTracedScene::Surface{.color = plateColor(vec2(spot.at)), .glow = mist, .mirror = .9f};
    });
    // The evening sky behind the gate.
    scene.sky = skyOf({.low = {2, .8f, .18f},
                       .middle = {1.1f, .36f, .08f},
                       .high = {.42f, .13f, .06f},
                       .cloud = {1.5f, .5f, .13f},
                       .mist = {.9f, .33f, .09f},
                       .sun = {1.9f, .75f, .18f},
                       .sunAt = {0, .07f},
                       .steep = 2.2f,
                       .fireworks = {}});
    // A warm lamp straight above the stage, then two cool ones on the viewer's side, left and
    // right.
    scene.lamps.push_back({{.5f, 0, 11}, .6f, vec3(1.7f, 1.2f, .75f), 44});
    scene.lamps.push_back({{16, -9, 9}, 2, vec3(.24f, .45f, .68f)});
    scene.lamps.push_back({{16, 9, 9}, 2, vec3(.24f, .45f, .68f)});
    scene.haze = vec3(.05f, .075f, .1f);
    scene.clear = 60;
}

void addSalute(RayTracedScene& scene) {
    Solid ground;
    ground.sheet({120, 120}, 12, concrete);
    scene.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 p(spot.at);
        const float wet = glm::smoothstep(-.5f, .3f, glm::simplex(p * vec2(.16f, .3f))),
                    near = glm::smoothstep(-14.f, -5.f, p.x);
        // The ground is dry under the tanks; otherwise, the reflected sunset would glow between their tracks.
        const vec2 tank(p.x + 15 - 11 * std::round((p.x + 15) / 11), std::abs(p.y) - 6);
        // `tank` is the offset from the nearest tank, which stand every 11 m along x at y = 6 and
        // -6. At (-26, 6) it is zero, and so is the mirror; it returns between 3.2 and 4.6 m from
        // there. `near` takes away up to four fifths of it close to the viewer.
        return RayTracedScene::Surface{.color = .35f * plateColor(p),
                                       .glow = Air().mist * glm::smoothstep(-25.f, -110.f, p.x),
                                       .gloss = .15f * near,
                                       .mirror = glm::mix(.7f, 1.f, wet) * (1 - .8f * near) *
                                                 glm::smoothstep(3.2f, 4.6f, glm::length(tank))};
    });
    scene.sky = skyOf({});
    scene.lamps = {{{-3, 0, 7}, 1, vec3(2.8f, 1.9f, 1.05f)}, {{1, -9, 1.2f}, 1, vec3(.9f, .85f, .8f)},
                   {{1, 9, 1.2f}, 1, vec3(.9f, .85f, .8f)},  {{-50, -34, 24}, 2, vec3(14, 6.4f, 1.9f)},
                   {{-50, 34, 24}, 2, vec3(3, 7, 15)},       {{-200, 0, 36}, 6, vec3(2.6f, 1.1f, .4f)}};
    scene.haze = vec3(.5f, .2f, .12f);
    scene.clear = 400;
    for (const float side : {-1.f, 1.f}) {
        for (const float x : {-25.f, -35.f, -45.f}) addMast(scene, {x, side * 7.9f, 7.4f});
    }
    Solid lamps;  // two rows that lead away from the viewer
    // Steps by the length of a plate from a multiple of it, so each pair of lamps stands on a
    // joint across the yard.
    for (float x = -10.2f; x > -70; x -= 3.4f) {
        for (const float y : {-2.4f, 2.4f}) {
            lamps.turn({{0, .13f}, {.08f, .1f}}, {x, y, 0}, 2, foot, 10);
            lamps.turn({{.06f, .08f}, {.14f, .05f}}, {x, y, 0}, 2, lamp, 10);
        }
    }
    scene.add(lamps, mat4(1), plain);
}

void addApron(RayTracedScene& scene, const Json& plan) {
    // The span refers to a static array, so the Air may outlive this expression. An empty span
    // also turns off the searchlights and, further down, the masts.
    const Air air{.low = light(plan["low"]),
                  .middle = light(plan["middle"]),
                  .high = light(plan["high"]),
                  .top = light(plan["top"]),
                  .cloud = light(plan["cloud"]),
                  .mist = light(plan["mist"]),
                  .sun = light(plan["sun"]),
                  .sunAt = {plan["aside"].number(), plan["over"].number()},
                  .steep = 1.9f,
                  .fireworks = plan["festive"].boolean() ? LowFireworks : std::span<const Firework>()};
    scene.sky = skyOf(air);
    Solid ground;
    ground.sheet({120, 120}, 12, concrete);
    // Captures a copy of the mist, since `air` is gone by the time the scene is rendered.
    scene.add(ground, mat4(1), [mist = air.mist](const Atlas::Spot& spot) {
        const vec2 p(spot.at);
        const float wet = glm::smoothstep(-.45f, .25f, glm::simplex(p * vec2(.13f, .2f) + 4.f));
        // The ground gets darker towards the viewer, since the page has its buttons there.
        const float near = glm::smoothstep(2.f, 9.f, p.x);
        return RayTracedScene::Surface{.color = .8f * plateColor(p) * (1 - .6f * near) * (1 - .4f * wet),
                                       .glow = mist * glm::smoothstep(-12.f, -110.f, p.x),
                                       .gloss = .1f,
                                       .mirror = glm::mix(.45f, 1.f, wet) * (1 - .55f * near)};
    });
    // `sunAt` lies on the plane one metre ahead, so -1 before it makes the direction to the
    // painted sun. `scene.look` must be set before the call; the key lamp is raised by another 50
    // m to shine more steeply than the sun stands.
    const vec3 sun = glm::normalize(vec3(-1, air.sunAt));
    scene.lamps = {{scene.look + sun * 200.f + vec3(0, 0, 50), 6, light(plan["key"])},
                   {{9, -9, 7}, 2, light(plan["fill"])},
                   {{9, 9, 7}, 2, light(plan["fill"])},
                   {{2, 0, 13}, 2, light(plan["front"])}};
    scene.haze = .7f * air.mist;
    scene.clear = 160;
    // Only festive decoration may follow here.
    if (air.fireworks.empty()) return;
    for (const float side : {-1.f, 1.f}) {
        for (const float x : {-9.f, -19.f, -29.f}) addMast(scene, {x, side * 7.f, 8.2f});
    }
}
