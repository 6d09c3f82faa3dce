#include "Parade.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/norm.hpp>

#include "tools/models/Film.h"

namespace {

constexpr float Back = -32, Wide = 12.5f;     // the walls
constexpr float Beside = 7.4f, Between = 10;  // of the pillars from the aisle, and from each other
constexpr float BannerHalf = 1.15f, BannerLow = 3.9f, BannerHigh = 8.8f;

const Paint concrete{rgb(0x262C33)}, wall{rgb(0x2C363E), .2f}, girder{rgb(0x1A2228), .2f},
    cloth{rgb(0x305E46)}, pole{rgb(0xD9A441), .9f}, steel{rgb(0x454D52), .5f}, foot{rgb(0x23292D)},
    top{rgb(0x23282C), .4f}, ring{vec3(4.2f, 1.05f, .1f)}, inlay{vec3(2.6f, 1, .2f)};

// A banner ends in two points, and bears three chevrons between its golden hems.
vec3 bannerColor(vec2 p) {
    const float side = std::abs(p.x) / BannerHalf, height = p.y - BannerLow - 1.9f + .55f * std::abs(p.x);
    const bool isChevron = side < .62f && height > 0 && height < 2.1f && glm::fract(height / .7f) < .5f;
    return isChevron || (side > .8f && side < .9f)
               ? rgb(0xF0912E)
               : cloth.color * (.8f + .2f * std::sin(p.x * 5 + p.y * .6f));
}

Solid banner() {
    Solid s;
    constexpr int Folds = 10;
    const auto deep = [](int i) { return .1f * std::sin(i * 1.4f); };
    for (int i = 0; i < Folds; ++i) {
        const float a = BannerHalf * (2.f * i / Folds - 1), b = BannerHalf * (2.f * (i + 1) / Folds - 1);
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

Photo::Surface plain(const Atlas::Spot& spot) {
    const vec3& color = spot.paint.color;
    if (color.x > 1) return {vec3(.5f), color};
    return {linear(&spot.paint == &cloth ? bannerColor({spot.at.y, spot.at.z}) : color), vec3(0),
            spot.paint.gloss};
}

// What a prize is shown on, with light under its rim.
Solid stage() {
    Solid s;
    constexpr int Round = 120;
    s.turn({{0, 3.95f}, {.1f, 3.9f}, {.1f, 3.4f}}, vec3(0), 2, foot, Round);
    s.turn({{.1f, 3.62f}, {.2f, 3.62f}}, vec3(0), 2, ring, Round);
    s.turn({{.2f, 3.66f}, {.24f, 3.74f}, {.44f, 3.74f}, {.5f, 3.66f}}, vec3(0), 2, steel, Round);
    s.turn({{.4f, 3.4f}, {.503f, 3.4f}}, vec3(0), 2, inlay, Round);
    s.turn({{.4f, 3.36f}, {.506f, 3.36f}}, vec3(0), 2, top, Round);
    return s;
}

}  // namespace

void addBanner(Photo& photo, const mat4& place) {
    photo.add(banner(), glm::translate(place, vec3(0, 0, -BannerHigh)), plain);
}

void addParade(Photo& photo) {
    Solid hall;
    hall.box({Back - 1, Back}, {-40, 40}, {0, 40}, wall, 0);
    photo.lamps.clear();
    for (const float side : {-1.f, 1.f}) {
        hall.box({Back, 30}, {side * Wide, side * (Wide + 1)}, {0, 40}, wall, 0);
        for (float x = -4; x > Back; x -= Between) {
            hall.box({x - .5f, x + .5f}, {side * Beside, side * (Beside + .9f)}, {0, 40}, girder, .05f);
            if (x < -20) continue;
            const mat4 place = glm::translate(mat4(1), vec3(x - 4, side * 6.1f, 5.9f));
            addBanner(photo, glm::scale(place, vec3(.74f)));
        }
    }
    photo.add(hall, mat4(1), [](const Atlas::Spot& spot) {
        Photo::Surface surface = plain(spot);
        if (&spot.paint == &girder)  // lit from its foot
            surface.glow = vec3(.2f, .09f, .03f) * std::exp(-.45f * spot.at.z);
        if (&spot.paint == &wall && spot.normal.x > .5f)  // the evening comes in behind the stage
            surface.glow =
                vec3(1.3f, .62f, .2f) * std::exp(-.022f * glm::distance2(spot.at, vec3(Back, 0, 5)));
        return surface;
    });
    photo.add(stage(), mat4(1), plain);
    Solid ground;
    ground.sheet({60, 60}, 8, concrete);
    photo.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 p(spot.at), plate(p.x + 1.7f, p.y);  // no joint lies along the picture's lower edge
        const vec2 inPlate = glm::abs(plate - 3.4f * glm::round(plate / 3.4f));
        const float joint = std::max(inPlate.x, inPlate.y) > 1.68f ? .6f : 1;
        return Photo::Surface{.color = linear(concrete.color * joint * (1 + .1f * glm::simplex(p * .5f))),
                              .mirror = .9f};
    });
    photo.sky = [](vec3) { return vec3(.012f, .014f, .02f); };
    photo.lamps.push_back({{.5f, 0, 11}, .6f, vec3(1.7f, 1.2f, .75f), 44});
    photo.lamps.push_back({{16, -9, 9}, 2, vec3(.16f, .3f, .45f)});
    photo.lamps.push_back({{16, 9, 9}, 2, vec3(.16f, .3f, .45f)});
    photo.haze = vec3(.05f, .075f, .1f);
    photo.clear = 60;
}
