#include "Tree.h"

#include <algorithm>

#include "Lumps.h"

namespace {

vec3 turned(float angle) { return {std::cos(angle), std::sin(angle), 0}; }

struct Wood {
    int tone;
    float leaves = 100;  // height of the lowest leaves; the wood above it is dark
};

// A piece of wood, open at its ends.
void limb(Foliage& plants, vec3 from, vec3 to, float thick, float thin, int sides, Wood wood) {
    const vec3 way = glm::normalize(to - from), a = glm::normalize(glm::cross(way, vec3(.3f, 1, .1f))),
               b = glm::cross(way, a);
    from -= .4f * thick * way;  // avoids a gap where two limbs meet at an angle
    const auto rim = [&](int i) {
        const float turn = i * glm::two_pi<float>() / sides;
        return std::cos(turn) * a + std::sin(turn) * b;
    };
    for (int i = 0; i < sides; ++i) {
        const vec3 p = rim(i), q = rim(i + 1);
        const float light = .1f + .9f * plants.shine(glm::normalize(p + q));
        const auto at = [&](vec3 corner) {
            return std::pair(corner, light * glm::smoothstep(wood.leaves + 1, wood.leaves - 3.5f, corner.z));
        };
        const Foliage::Corners side{at(from + p * thick), at(from + q * thick), at(to + q * thin),
                                    at(to + p * thin)};
        plants.bark(side, wood.tone);
        if (wood.tone == Foliage::Coal) plants.cast(side);
    }
}

// Adds a crown of leaves around a dark core, sunny above and cool below. Trees `beyond` the field have no
// leaves at the back, which nobody sees.
void crown(Foliage& plants, const std::vector<Lump>& lumps, float down, int sprays, int tone, Dice& dice,
           bool beyond = false) {
    const bool isTree = tone != Foliage::Shrub;
    float low = INFINITY, high = -INFINITY;
    vec3 least(INFINITY), most(-INFINITY);
    for (const Lump& lump : lumps) {
        low = std::min(low, lump.at.z - lump.size.z * std::min(1.f, down));
        high = std::max(high, lump.at.z + lump.size.z);
        least = glm::min(least, lump.at - lump.size), most = glm::max(most, lump.at + lump.size);
    }
    const vec3 middle = (least + most) / 2.f, reach = (most - least) / 2.f;
    // Each lump has its own light and shade, as if it were round, and is dark where others touch it.
    const auto light = [&](const Lump& lump, vec3 at) {
        const vec3 off = (at - lump.at) / lump.size, normal = glm::normalize(off / lump.size);
        float open = 1;
        for (const Lump& other : lumps) {
            if (&other != &lump && other.at.z + other.size.z > at.z)
                open = std::min(open, glm::smoothstep(.8f, 1.5f, glm::length((at - other.at) / other.size)));
        }
        // A bush is dark near the ground.
        const float up = (at.z - low) / (high - low),
                    foot = isTree ? 0 : .45f * glm::smoothstep(.6f, .1f, up);
        // A tree is mainly lit as one round body, with a side in the sun.
        if (isTree)
            return .16f * up + .62f * plants.shine(glm::normalize((at - middle) / reach + vec3(0, 0, .25f))) +
                   .12f * off.z + .2f * plants.shine(normal) + .14f * open - .06f;
        return .3f * up - foot + .14f * off.z + .16f * normal.z + .48f * plants.shine(normal) + .22f * open;
    };
    // The triangles of a bush face inwards, since the game draws the backs of these triangles.
    const float front = isTree ? 1 : -1;
    const auto isAway = [&](vec3 at, vec3 normal) {
        return beyond && glm::dot(normal, glm::normalize(at)) > .5f;
    };
    // Adds the core first, since it hides the leaves behind it. The core of a bush consists of facets. In a
    // tree, players would see the edges of the facets from below, so the facets only cast a shadow there, and
    // the core consists of pictures of leaves.
    std::vector<Lump> core = lumps;
    for (Lump& lump : core) lump.size *= isTree ? .7f : .78f;
    heap(core, isTree ? 1 : .6f * down, dice, [&](const Lump& lump, vec3 a, vec3 b, vec3 c, vec3 normal) {
        if (glm::dot(glm::cross(b - a, c - a), normal) * front < 0) std::swap(b, c);
        const auto corner = [&](vec3 at) { return std::pair(at, std::max(light(lump, at) - .22f, .25f)); };
        const Foliage::Corners facet{corner(a), corner(b), corner(c)};
        isTree ? plants.cast(facet) : plants.leaves(facet, Foliage::Heart);
    });
    if (isTree) {
        for (const Lump& lump : lumps) {
            const vec3 high(0, 0, .8f * lump.size.z);
            // A flat lump has several puffs, since a single one would stretch the leaves.
            const bool isFlat = lump.size.z < .7f * lump.size.x;
            const vec2 size(isFlat ? .66f : 1.12f, 1.12f);
            for (int i = 0; i < (isFlat ? 3 : 1); ++i) {
                const vec3 at = lump.at + (isFlat ? .5f : 0) * lump.size.x * turned(2.1f * i + lump.at.x);
                plants.puff(at, size * vec2(lump.size.x, lump.size.z),
                            vec2(light(lump, at - high), light(lump, at + high)) - vec2(.16f, .2f), tone);
            }
        }
    }
    // Adds the outer leaves as small pictures, the sprays. In a tree, each spray gets brighter towards its
    // top, so that it stands out from those around it.
    const vec2 edge = isTree ? vec2(-.1f, .16f) : vec2(0);
    const float broad = isTree ? .56f : .52f;
    for (const Lump& lump : lumps) {
        for (int i = 0; i < sprays; ++i) {
            // The sprays are spread evenly over the visible part of the lump.
            const float up = glm::mix(1.f, -std::min(1.f, down), (i + .5f) / sprays),
                        turn = i * 2.4f + lump.at.x, r = std::sqrt(1 - up * up);
            const vec3 out(r * std::cos(turn), r * std::sin(turn), up);
            vec3 at = lump.at + .86f * out * lump.size;
            if (isAway(at, out)) continue;
            if (std::ranges::any_of(lumps, [&](const Lump& other) {
                    return &other != &lump && glm::length((at - other.at) / other.size) < .85f;
                }))
                continue;
            const float round = (lump.size.x + lump.size.z) / 2;
            const vec2 size = (beyond ? .7f : broad) * dice(.75f, 1.25f) *
                              glm::mix(vec2(lump.size.x, lump.size.z), vec2(round), isTree ? .8f : .5f);
            const vec3 high(0, 0, size.y);
            // Raises the leaves; otherwise, the ground would cut the bush off in a straight line.
            if (!isTree) at.z = std::max(at.z, .82f * size.y);
            plants.puff(at, vec2(front, 1) * size,
                        vec2(light(lump, at - high), light(lump, at + high)) + dice(-.05f, .08f) + edge,
                        tone);
        }
    }
}

// Adds a bough that leans towards the viewer, who is in the direction `way`. `size` is half its width, and
// its height.
void bough(Foliage& plants, vec3 foot, vec3 way, vec2 size) {
    const vec3 up = size.y * glm::normalize(vec3(0, 0, 1) + .35f * way),
               side = size.x * glm::normalize(glm::cross(way, up));
    const float light = .45f + .3f * plants.shine(way);
    foot.z -= .1f;
    plants.bough(
        {{foot + side, .05f}, {foot - side, .05f}, {foot - side + up, light}, {foot + side + up, light}},
        Foliage::Shoot);
}

// Adds a trunk with a broad foot. It bends twice on its way to the fork, and ends between the boughs.
void trunk(Foliage& plants, vec3 at, vec3 fork, float thick, Wood wood, Dice& dice) {
    const vec3 rise = fork - at, bow = .055f * rise.z * turned(dice(0, 6.28f));
    const std::pair<vec3, float> steps[]{{at - vec3(0, 0, .2f), 2.5f},
                                         {at + vec3(0, 0, .5f), 1.3f},
                                         {at + .4f * rise + bow, .9f},
                                         {at + .74f * rise - .3f * bow, .76f},
                                         {at + 1.08f * rise, .1f}};
    for (size_t i = 1; i < std::size(steps); ++i)
        limb(plants, steps[i - 1].first, steps[i].first, thick * steps[i - 1].second, thick * steps[i].second,
             6, wood);
    // The trunk's shadow ends in a point. Otherwise, it would be a straight line across the whole field,
    // since the sun is low.
    for (const vec3 aside : {vec3(1, 0, 0), vec3(0, 1, 0)})
        plants.cast({{at + 1.6f * thick * aside, 0}, {at - 1.6f * thick * aside, 0}, {at + .2f * rise, 0}});
}

// Adds a branch that carries a mass of leaves at its end.
void branch(Foliage& plants, vec3 fork, vec3 end, vec3 sag, float thick, Wood wood) {
    const vec3 elbow = glm::mix(fork, end, .45f) + sag;
    limb(plants, fork, elbow, thick * .6f, thick * .36f, 4, wood);
    limb(plants, elbow, end, thick * .36f, thick * .12f, 3, wood);
}

// Adds a broad tree whose boughs divide among the leaves. The largest one reaches furthest, and its leaves
// are the lowest.
void broad(Foliage& plants, vec3 at, float height, float clear, Dice& dice) {
    const float wide = .5f * height, low = std::max(clear, height * .38f), turn = dice(0, 6.28f),
                thick = .03f * (low + wide) + .1f;
    const auto aside = [&](float angle, float off, float up) {
        return at + vec3(off * std::cos(turn + angle), off * std::sin(turn + angle), up);
    };
    const Wood wood{Foliage::Bark, low};
    const vec3 fork = aside(0, .1f * low, dice(.8f, .88f) * low);
    trunk(plants, at, fork, thick, wood, dice);
    std::vector<Lump> masses{{aside(.5f, .15f * wide, low + 1.1f * wide), vec3(.82f, .82f, .62f) * wide}};
    constexpr int Boughs = 4;
    for (int i = 0; i < Boughs; ++i) {
        // The boughs get smaller from one side of the tree to the other.
        const float angle = (i + dice(-.2f, .2f)) * 6.28f / Boughs, share = std::abs(1 - 2.f * i / Boughs),
                    size = glm::mix(.48f, .82f, share) * wide;
        const vec3 middle = aside(angle, glm::mix(.8f, 1.15f, share) * wide,
                                  low + .5f * size + glm::mix(.45f, 0.f, share) * wide);
        branch(plants, fork, middle, vec3(vec2(middle - fork) * .2f, -.06f * wide), thick, wood);
        masses.push_back({middle, vec3(1, 1, .66f) * size});
    }
    crown(plants, masses, 1, 9, Foliage::Crown, dice);
}

// Adds a tree with one stem up to its top. The masses of leaves around it get smaller upwards; `flat` is the
// ratio of their height to their width.
void slender(Foliage& plants, vec3 at, float height, float clear, float spread, float flat, int leaves,
             int bark, Dice& dice) {
    const float wide = .46f * height, low = std::max(clear, height * .5f), turn = dice(0, 6.28f),
                thick = .034f * low;
    const Wood wood{bark, low};
    const vec3 top = at + .1f * low * turned(turn) + vec3(0, 0, low + 1.9f * wide);
    trunk(plants, at, top, thick, wood, dice);
    std::vector<Lump> masses;
    constexpr int Masses = 5;
    for (int i = 0; i < Masses; ++i) {
        const float up = i / (Masses - 1.f), size = glm::mix(.86f, .48f, up) * dice(.95f, 1.05f) * wide;
        const vec3 stem = glm::mix(at, top, (low + glm::mix(.1f, 1.9f, up) * wide) / (top.z - at.z)),
                   middle = stem +
                            glm::mix(spread, .05f, up) * wide * turned(turn + 2.2f * i + dice(-.3f, .3f)) +
                            vec3(0, 0, .35f * flat * size);
        if (i < 3) limb(plants, stem - vec3(0, 0, .3f * wide), middle, thick * .4f, thick * .15f, 4, wood);
        masses.push_back({middle, size * vec3(1, 1, flat)});
    }
    crown(plants, masses, .8f, 7, leaves, dice);
}

// Adds a distant tree with leaves almost down to the ground, as at the edge of a wood.
void far(Foliage& plants, vec3 at, float height, Dice& dice) {
    const float wide = .3f * height, turn = dice(0, 6.28f);
    const auto lump = [&](float angle, float off, float up, float size) {
        const vec3 aside(std::cos(turn + angle), std::sin(turn + angle), 0);
        return Lump{at + off * wide * aside + vec3(0, 0, up * height), vec3(1, 1, .95f) * size * wide};
    };
    limb(plants, at - vec3(0, 0, .5f), at + vec3(0, 0, .3f * height), .05f * height, .035f * height, 3,
         {Foliage::Coal});
    crown(plants,
          {lump(0, .15f, dice(.62f, .7f), 1), lump(.4f, .7f, dice(.4f, .54f), .9f),
           lump(2.6f, .7f, dice(.34f, .46f), 1)},
          .9f, 6, Foliage::Crown, dice, true);
}

void burnt(Foliage& plants, vec3 at, float height, Dice& dice) {
    const vec3 bend = at + vec3(dice(-.5f, .5f), dice(-.5f, .5f), .4f * height),
               top = bend + vec3(dice(-1, 1), dice(-1, 1), .45f * height);
    limb(plants, at - vec3(0, 0, .3f), bend, .4f, .28f, 6, {Foliage::Coal});
    limb(plants, bend, top, .28f, .05f, 5, {Foliage::Coal});
    for (int i = 0; i < 4; ++i) {
        const float turn = i * 2.4f + dice(-.4f, .4f), up = .12f + .2f * i;
        const vec3 from = glm::mix(bend, top, up),
                   elbow = from + vec3(std::cos(turn), std::sin(turn), .6f) * (1.3f - up);
        limb(plants, from, elbow, .15f, .09f, 4, {Foliage::Coal});
        limb(plants, elbow, elbow + vec3(.3f * std::cos(turn), .3f * std::sin(turn), 1) * dice(.6f, 1.1f),
             .09f, .01f, 4, {Foliage::Coal});
    }
    for (int i = 0; i < 3; ++i) {
        const float turn = i * 2.1f + dice(-.5f, .5f), thick = dice(.2f, .32f);
        const vec3 foot = at + vec3(std::cos(turn), std::sin(turn), 0) * dice(1.6f, 3.2f),
                   cut = foot + vec3(0, 0, dice(.25f, .5f));
        limb(plants, foot, cut, thick * 1.3f, thick, 6, {Foliage::Coal});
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
        case Tree::Pine:
            return slender(plants, at, height, clear, .72f, .46f, Foliage::Needles, Foliage::Bark, dice);
        case Tree::Birch:
            return slender(plants, at, .85f * height, clear, .6f, .62f, Foliage::Birch, Foliage::WhiteBark,
                           dice);
        case Tree::Far:
            return far(plants, at, height, dice);
        case Tree::Poplar:
            return plants.poplar(at - vec3(0, 0, 2.1f), vec2(.2f, .68f) * height, {.16f, .8f});
        case Tree::Fir:
            return plants.fir(at - vec3(0, 0, .5f), vec2(.24f, .55f) * height, {.12f, .85f});
        case Tree::Burnt:
            return burnt(plants, at, height, dice);
    }
}

void shrub(Foliage& plants, vec3 at, float radius, Dice& dice) {
    std::vector<Lump> lumps;
    // The lumps form a closed ring, so that no part of a tank in the bush sticks out.
    for (int i = 0; i < 8; ++i) {
        const float turn = (i + dice(-.2f, .2f)) * glm::quarter_pi<float>(), size = radius * dice(.42f, .5f);
        lumps.push_back(
            {at + vec3(.74f * radius * std::cos(turn), .74f * radius * std::sin(turn), .08f * radius),
             vec3(size, size, radius * dice(.34f, .46f))});
    }
    // Closes the gap in the middle of the ring.
    lumps.push_back({at + vec3(0, 0, .1f * radius), vec3(.62f, .62f, .4f) * radius});
    crown(plants, lumps, .3f, 11, Foliage::Shrub, dice);
    // Adds a ring of low twigs around the foot of the bush.
    constexpr int Sprays = 14;
    for (int i = 0; i < Sprays; ++i) {
        const vec3 out = turned(i * glm::two_pi<float>() / Sprays),
                   side(.26f * radius * vec3(-out.y, out.x, 0)), foot = at + radius * out,
                   up(0, 0, .4f * radius * dice(.8f, 1.2f));
        plants.spray(
            {{foot + side, .3f}, {foot - side, .3f}, {foot - side + up, .7f}, {foot + side + up, .7f}});
    }
}

// Adds boughs around a bush. They face inwards, so only a player who hides in the bush sees them.
void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice) {
    constexpr int Boughs = 14;
    for (int i = 0; i < Boughs; ++i) {
        const vec3 out = turned((i + dice(-.3f, .3f)) * glm::two_pi<float>() / Boughs);
        bough(plants, at + dice(1.1f, 1.2f) * radius * out, -out, vec2(.2f * radius, 1.2f) * dice(.8f, 1.2f));
    }
}

void scrub(Foliage& plants, vec3 at, vec2 towards, Dice& dice) {
    const float size = dice(.6f, 1.5f), ahead = std::atan2(towards.y, towards.x);
    for (const float aside : {-1.2f, 1.2f})
        plants.thicket(at + .7f * size * turned(ahead + aside) - vec3(0, 0, .4f),
                       size * dice(.7f, 1) * vec2(1.4f, 1), {.15f, dice(.6f, .85f)});
}
