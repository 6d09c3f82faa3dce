#include "Parade.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>

#include "tools/models/Film.h"

namespace {

constexpr float Beside = 6.4f, Between = 9;  // of the rows from the aisle, of the tanks in a row
constexpr float Back = -30, Wide = 14;       // the walls
constexpr float BannerHalf = 1.15f, BannerLow = 3.9f, BannerHigh = 8.8f;

const Paint concrete{rgb(0x3C3F42), .95f}, wall{rgb(0x46555F), .2f}, girder{rgb(0x2E383F), .4f},
    cloth{rgb(0x305E46)}, pole{rgb(0xD9A441), .9f}, lamp{vec3(9, 6, 3.2f)}, carpet{rgb(0x2C3A32), .1f};

// A banner ends in two points, and bears three chevrons between its golden hems.
vec3 bannerColor(vec2 p) {
    const float side = std::abs(p.x) / BannerHalf, height = p.y - BannerLow - 1.9f + .55f * std::abs(p.x);
    const bool isChevron = side < .62f && height > 0 && height < 2.1f && glm::fract(height / .7f) < .5f;
    return isChevron || (side > .8f && side < .9f)
               ? rgb(0xF2C04A)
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

}  // namespace

void addBanner(Photo& photo, const mat4& place) {
    photo.add(banner(), glm::translate(place, vec3(0, 0, -BannerHigh)), plain);
}

void addParade(Photo& photo) {
    Solid hall;
    hall.box({Back - 1, Back}, {-40, 40}, {0, 40}, wall, 0);
    for (const float side : {-1.f, 1.f}) {
        hall.box({Back, 30}, {side * Wide, side * (Wide + 1)}, {0, 40}, wall, 0);
        for (float x = Back; x < 10; x += 4.5f)
            hall.box({x, x + .7f}, {side * Wide, side * (Wide - .7f)}, {0, 40}, girder, 0);
    }
    for (float x = Back + 4.5f; x < 10; x += 9)
        hall.box({x, x + .7f}, {-Wide, Wide}, {11.5f, 12.6f}, girder, 0);
    hall.box({Back, 30}, {-1.7f, 1.7f}, {0, .02f}, carpet, 0);
    for (const float y : {-1.75f, 1.75f}) hall.box({Back, 30}, {y - .06f, y + .06f}, {0, .025f}, pole, 0);
    photo.lamps.clear();
    for (int i = 0; i < 3; ++i) {
        for (const float side : {-1.f, 1.f}) {
            const vec3 at(-i * Between, side * Beside, 0);
            addBanner(photo, glm::translate(mat4(1), at + vec3(-4, side * .3f, BannerHigh)));
            hall.box({at.x - .4f, at.x + .4f}, {at.y - .4f, at.y + .4f}, {10.4f, 10.5f}, lamp, 0);
            photo.lamps.push_back({at + vec3(-1, 0, 10.2f), .4f, vec3(2.3f, 1.3f, .55f), 70});
        }
    }
    photo.add(hall, mat4(1), plain);
    Solid ground;
    ground.sheet({60, 60}, 8, concrete);
    photo.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 p(spot.at), inPlate = glm::abs(p - 3.4f * glm::round(p / 3.4f));
        const float joint = std::max(inPlate.x, inPlate.y) > 1.67f ? .5f : 1;
        return Photo::Surface{linear(concrete.color * joint * (1 + .1f * glm::simplex(p * .5f))), vec3(0),
                              concrete.gloss};
    });
    photo.sky = [](vec3) { return vec3(.012f, .012f, .016f); };
    photo.lamps.push_back({{16, 0, 9}, 2, vec3(.3f, .5f, .72f)});
    photo.haze = vec3(.05f, .06f, .07f);
    photo.clear = 60;
}
