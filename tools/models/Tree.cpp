#include "Tree.h"

#include <algorithm>

#include "Lumps.h"

namespace {

// A piece of wood, open at its ends.
void limb(Foliage& plants, vec3 from, vec3 to, float thick, float thin, int sides, int tone) {
    const vec3 way = glm::normalize(to - from), a = glm::normalize(glm::cross(way, vec3(.3f, 1, .1f))),
               b = glm::cross(way, a);
    const auto rim = [&](int i) {
        const float turn = i * glm::two_pi<float>() / sides;
        return std::cos(turn) * a + std::sin(turn) * b;
    };
    for (int i = 0; i < sides; ++i) {
        const vec3 p = rim(i), q = rim(i + 1);
        const float light = plants.shine(glm::normalize(p + q));
        plants.leaf({{from + p * thick, light},
                     {from + q * thick, light},
                     {to + q * thin, light},
                     {to + p * thin, light}},
                    tone);
    }
}

// Sunny above, cool below, with leaves that break its outline: as many as that share of its small facets, and
// twice that of large ones. What stands beyond the field needs no back.
void crown(Foliage& plants, const std::vector<Lump>& lumps, float down, float leaves, int tone, Dice& dice,
           bool beyond = false) {
    float low = INFINITY, high = -INFINITY;
    for (const Lump& lump : lumps) {
        low = std::min(low, lump.at.z - lump.size.z * std::min(1.f, down));
        high = std::max(high, lump.at.z + lump.size.z);
    }
    // Each lump has its own light and shade.
    const auto light = [&](const Lump& lump, vec3 at, vec3 normal) {
        return .16f + .2f * (at.z - low) / (high - low) + .16f * (at.z - lump.at.z) / lump.size.z +
               .16f * normal.z + .6f * plants.shine(normal);
    };
    heap(lumps, down, dice, [&](const Lump& lump, vec3 a, vec3 b, vec3 c, vec3 normal) {
        const vec3 middle = (a + b + c) / 3.f;
        if (beyond && glm::dot(normal, glm::normalize(middle)) > .5f) return;
        const float here = light(lump, middle, normal) + dice(-.04f, .04f);
        // Its inside is its front: who hides in a bush sees only what of it lies behind him.
        const auto put = [&](std::pair<vec3, float> p, std::pair<vec3, float> q, std::pair<vec3, float> r) {
            if (glm::dot(glm::cross(q.first - p.first, r.first - p.first), normal) > 0) std::swap(q, r);
            plants.leaf({p, q, r}, tone);
        };
        put({a, here}, {b, here}, {c, here});
        if (dice() >= (lump.fine ? leaves : 2 * leaves)) return;
        float u = dice(), v = dice();
        if (u + v > 1) u = 1 - u, v = 1 - v;
        const vec3 at = a + u * (b - a) + v * (c - a),
                   along = glm::normalize(glm::cross(normal, dice.direction())),
                   out = glm::normalize(normal + .8f * glm::cross(normal, along));
        // Small ones on a bush: who hides in it sees them before his tank.
        const float size = (tone == Foliage::Shrub ? .13f : .2f) *
                           std::cbrt(lump.size.x * lump.size.y * lump.size.z) * dice(.8f, 1.4f),
                    shade = light(lump, at, normal) + dice(-.1f, .14f);
        put({at - along * size, shade}, {at + out * size * 1.2f, shade}, {at + along * size, shade});
    });
}

// Boughs that each bear a mass of leaves, round a higher one.
void broad(Foliage& plants, vec3 at, float height, float clear, Dice& dice) {
    const float wide = .4f * height, low = std::max(clear, height * .38f), turn = dice(0, 6.28f),
                thick = .023f * (low + wide) + .06f;
    const auto aside = [&](float angle, float off, float up) {
        return at + vec3(off * std::cos(turn + angle), off * std::sin(turn + angle), up);
    };
    const vec3 root = at + vec3(0, 0, .7f), fork = aside(1, .04f * low, dice(.58f, .66f) * low),
               bend = glm::mix(root, fork, .5f) + vec3(dice(-.02f, .02f), dice(-.02f, .02f), 0) * low;
    limb(plants, at - vec3(0, 0, .3f), root, thick * 1.7f, thick, 6, Foliage::Bark);
    limb(plants, root, bend, thick, thick * .84f, 6, Foliage::Bark);
    limb(plants, bend, fork, thick * .84f, thick * .75f, 6, Foliage::Bark);
    std::vector<Lump> masses{{aside(2, .1f * wide, low + .95f * wide), vec3(.72f, .72f, .58f) * wide, true}};
    constexpr int Boughs = 4;
    for (int i = 0; i < Boughs; ++i) {
        const float angle = (i + dice(-.2f, .2f)) * 6.28f / Boughs, size = dice(.58f, .74f) * wide;
        const vec3 middle = aside(angle, dice(.75f, .95f) * wide, low + dice(.3f, .6f) * wide);
        limb(plants, fork, middle, thick * .6f, thick * .25f, 3, Foliage::Bark);
        masses.push_back({middle, vec3(1, 1, .7f) * size, i % 2 == 0});
    }
    crown(plants, masses, .6f, .3f, Foliage::Crown, dice);
}

// With leaves almost down to the ground, as at the edge of a wood.
void far(Foliage& plants, vec3 at, float height, Dice& dice) {
    const float wide = .3f * height, turn = dice(0, 6.28f);
    const auto lump = [&](float angle, float off, float up, float size, bool fine) {
        const vec3 aside(std::cos(turn + angle), std::sin(turn + angle), 0);
        return Lump{at + off * wide * aside + vec3(0, 0, up * height), vec3(1, 1, .95f) * size * wide, fine};
    };
    limb(plants, at - vec3(0, 0, .5f), at + vec3(0, 0, .3f * height), .05f * height, .035f * height, 3,
         Foliage::Coal);
    crown(plants,
          {lump(0, .15f, dice(.62f, .7f), 1, true), lump(.4f, .85f, dice(.36f, .5f), .85f, false),
           lump(2.6f, .85f, dice(.34f, .46f), .9f, false)},
          .9f, .3f, Foliage::Crown, dice, true);
}

void poplar(Foliage& plants, vec3 at, float height, Dice& dice) {
    limb(plants, at - vec3(0, 0, .3f), at + vec3(0, 0, .2f * height), .2f, .15f, 3, Foliage::Bark);
    const vec3 thick(.095f * height, .095f * height, .3f * height);
    crown(plants,
          {{at + vec3(0, 0, .42f * height), thick, false},
           {at + vec3(dice(-.2f, .2f), dice(-.2f, .2f), .72f * height), thick * vec3(.7f, .7f, .95f), false}},
          2, 0, Foliage::Crown, dice, true);
}

void burnt(Foliage& plants, vec3 at, float height, Dice& dice) {
    const vec3 bend = at + vec3(dice(-.5f, .5f), dice(-.5f, .5f), .4f * height),
               top = bend + vec3(dice(-1, 1), dice(-1, 1), .45f * height);
    limb(plants, at - vec3(0, 0, .3f), bend, .4f, .28f, 6, Foliage::Coal);
    limb(plants, bend, top, .28f, .05f, 5, Foliage::Coal);
    for (int i = 0; i < 4; ++i) {
        const float turn = i * 2.4f + dice(-.4f, .4f), up = .12f + .2f * i;
        const vec3 from = glm::mix(bend, top, up),
                   elbow = from + vec3(std::cos(turn), std::sin(turn), .6f) * (1.3f - up);
        limb(plants, from, elbow, .15f, .09f, 4, Foliage::Coal);
        limb(plants, elbow, elbow + vec3(.3f * std::cos(turn), .3f * std::sin(turn), 1) * dice(.6f, 1.1f),
             .09f, .01f, 4, Foliage::Coal);
    }
    for (int i = 0; i < 3; ++i) {
        const float turn = i * 2.1f + dice(-.5f, .5f), thick = dice(.2f, .32f);
        const vec3 foot = at + vec3(std::cos(turn), std::sin(turn), 0) * dice(1.6f, 3.2f),
                   cut = foot + vec3(0, 0, dice(.25f, .5f));
        limb(plants, foot, cut, thick * 1.3f, thick, 6, Foliage::Coal);
        std::vector<std::pair<vec3, float>> face;
        for (int k = 0; k < 6; ++k)
            face.emplace_back(cut + thick * vec3(std::cos(k * 1.047f), std::sin(k * 1.047f), 0), 1);
        plants.leaf(face, Foliage::Bark);
    }
}

}  // namespace

void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, Dice& dice) {
    switch (kind) {
        case Tree::Broad:
            return broad(plants, at, height, clear, dice);
        case Tree::Far:
            return far(plants, at, height, dice);
        case Tree::Poplar:
            return poplar(plants, at, height, dice);
        case Tree::Burnt:
            return burnt(plants, at, height, dice);
    }
}

void shrub(Foliage& plants, vec3 at, float radius, Dice& dice) {
    std::vector<Lump> lumps{{at + vec3(0, 0, .1f * radius), vec3(.62f, .62f, .4f) * radius, true}};
    // Nothing that it hides may stick out.
    for (int i = 0; i < 8; ++i) {
        const float turn = (i + dice(-.2f, .2f)) * glm::quarter_pi<float>(), size = radius * dice(.42f, .5f);
        lumps.push_back(
            {at + vec3(.74f * radius * std::cos(turn), .74f * radius * std::sin(turn), .08f * radius),
             vec3(size, size, radius * dice(.32f, .38f)), true});
    }
    crown(plants, lumps, .3f, .4f, Foliage::Shrub, dice);
}

void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice) {
    constexpr int Count = 19;
    std::vector<Lump> lumps;
    for (int i = 0; i < Count; ++i) {
        const float turn = i * glm::two_pi<float>() / Count, out = radius * dice(.5f, .7f),
                    size = dice(.5f, .9f);
        lumps.push_back({at + vec3(out * std::cos(turn), out * std::sin(turn), 0), vec3(size)});
    }
    crown(plants, lumps, .1f, .2f, Foliage::Shrub, dice);
}
