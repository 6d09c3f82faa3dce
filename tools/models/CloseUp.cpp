/*
 * Paints a square grey picture of the ground from near, out of clods, pebbles and grass, and
 * scales it to an average of .5. Clods fill every pixel first; the rest is mixed over them through
 * `put`, so the order decides what covers what. All is drawn at twice its final length and
 * squeezed at the end. The seed is fixed, so equal arguments give equal pictures.
 */
#include "CloseUp.h"

#include <algorithm>

#include "Camouflage.h"
#include "Dice.h"

Texture closeUp(float grown, float stony, vec2 sun) {
    constexpr int Wide = 512, Long = 1024;
    Texture texture(Wide, Long);
    Dice dice(5);
    // Wraps around the edges, so that a stroke goes on at the opposite side. Adding the size once
    // is enough for places down to -Wide and -Long.
    const auto put = [&](float x, float y, float tone, float share) {
        vec4& pixel = texture.at(int(x + Wide) % Wide, int(y + Long) % Long);
        pixel = glm::mix(pixel, vec4(vec3(tone), 1), share);
    };
    // Clods with a side in the sun and one in the shade, a hand to a foot wide.
    constexpr int Clods = 30;
    std::vector<vec3> clods;  // where in its cell, and how bright
    for (int i = 0; i < 2 * Clods * Clods; ++i) clods.emplace_back(dice(), dice(), dice(-.07f, .07f));
    for (int y = 0; y < Long; ++y) {
        for (int x = 0; x < Wide; ++x) {
            const vec2 place = (vec2(x, y) + .5f) / float(Wide), at = place * float(Clods),
                       home = glm::floor(at);
            float near = 9, next = 9, tone = 0;
            vec2 off(0);
            // The nearest clod may lie in a neighbouring cell. The table has 30 by 60 cells and
            // wraps: row -1 becomes 59.
            for (int i = 0; i < 9; ++i) {
                const vec2 cell = home + vec2(i % 3 - 1, i / 3 - 1);
                const vec3& clod =
                    clods[(int(cell.y) + 2 * Clods) % (2 * Clods) * Clods + (int(cell.x) + Clods) % Clods];
                const vec2 from = at - cell - vec2(clod);
                const float far = glm::length(from);
                if (far < near)
                    next = near, near = far, tone = clod.z, off = from;
                else
                    next = std::min(next, far);
            }
            // `next - near` is 0 on the border between two clods, so the rim has full strength up
            // to .06 and is gone from .3. The limit of .1 avoids a division by 0 at a clod's
            // centre.
            const float rim =
                glm::smoothstep(.3f, .06f, next - near) * glm::dot(off, sun) / std::max(.1f, near);
            // Twice `place` spans whole repeats of the noise, so this slope has no seam either.
            const float lean =
                seamless(place * 2.f + 1.f - sun * .006f, 1) - seamless(place * 2.f + 1.f + sun * .006f, 1);
            texture.at(x, y) = vec4(vec3(.5f + (.2f - .12f * grown) * (tone + .17f * rim) + .4f * lean), 1);
        }
    }
    // Pebbles, each with its shadow.
    for (int i = 0; i < 150 * stony; ++i) {
        const float size = dice(1.6f, 3) + 4 * std::pow(dice(), 4.f), shade = dice(.58f, .78f);
        const vec2 at(dice(0, Wide), dice(0, Long));
        for (float x = -12; x <= 12; ++x) {
            for (float y = -12; y <= 12; ++y) {
                const vec2 off(x, y);
                const float behind = -glm::dot(off, sun), aside = glm::dot(off, vec2(-sun.y, sun.x));
                if (glm::length(vec2((behind - .8f * size) / 1.7f, aside)) < size)
                    put(at.x + x, at.y + y, .24f, .75f);
            }
        }
        // The stone must come after its shadow, to cover the part that lies under it.
        for (float x = -8; x <= 8; ++x) {
            for (float y = -8; y <= 8; ++y) {
                const vec2 off = vec2(x, y) / size;
                if (glm::length(off) < 1) put(at.x + x, at.y + y, shade + .2f * glm::dot(off, sun), .95f);
            }
        }
    }
    // Grass in broad soft strokes, and a few tufts: dark at the root, bright at the tips.
    const auto blade = [&](vec2 root, vec2 way, float broad, const auto& tone, float share) {
        // Steps of about .7 pixels leave no gaps, but hit some pixels twice, which then get more
        // than `share`.
        const int steps = std::max(2.f, glm::length(way) * 1.4f);
        const vec2 aside = glm::normalize(vec2(-way.y, way.x));
        for (int k = 0; k < steps; ++k) {
            const float out = float(k) / steps, half = broad * (1 - out);
            for (float off = -half; off <= half; off += .7f) {
                const vec2 spot = root + way * out + aside * off;
                put(spot.x, spot.y, tone(out), share);
            }
        }
    };
    for (int i = 0; i < 2600 * grown; ++i) {
        const float tone = .5f + dice(-.05f, .05f);
        const vec2 way = vec2(dice(-.5f, .5f), dice(.7f, 1)) * dice(24, 56);
        blade(
            {dice(0, Wide), dice(0, Long)}, way, 5, [&](float) { return tone; }, .5f);
    }
    for (int i = 0; i < 60 * grown; ++i) {
        const float size = dice(14, 26), tone = dice(-.03f, .03f);
        const vec2 root(dice(0, Wide), dice(0, Long));
        for (int k = 0; k < 7; ++k)
            blade(
                root, (vec2(dice.direction()) + .3f * sun) * size, 3,
                [&](float out) { return .42f + tone + .2f * out; }, .7f);
    }
    Texture half(Wide, Long / 2, vec4(0));
    for (int y = 0; y < Long; ++y) {
        for (int x = 0; x < Wide; ++x) half.at(x, y / 2) += texture.at(x, y) / 2.f;
    }
    vec4 mean(0);
    for (const vec4& pixel : half.pixels) mean += pixel / float(half.pixels.size());
    // With a mean of .48, for example, .6 becomes .625.
    for (vec4& pixel : half.pixels) pixel = vec4(vec3(pixel.r * .5f / mean.r), 1);
    return half;
}
