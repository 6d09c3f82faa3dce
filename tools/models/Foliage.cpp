#include "Foliage.h"

#include <algorithm>
#include <glm/gtc/noise.hpp>

#include "Outdoors.h"

static constexpr int Tones = 17;  // number of colours: four for leaves, four for flowers, and those of trees

Texture Foliage::greens() {
    Texture table(64, 4 * Tones);
    // `tones` are the colours in full light. `deep` is the light between the leaves, which comes only from
    // the sky.
    const vec3 deep(.1f, .16f, .19f);
    const vec3 tones[] = {{.44f, .52f, .2f}, {.4f, .58f, .2f}, {.54f, .68f, .24f}, {.7f, .72f, .3f},
                          {.95f, .78f, .2f}, {.93f, .9f, .8f}, {.8f, .24f, .12f},  {.56f, .5f, .8f}};
    // The colours of each part of a tree: in the shade, in between, and in the sun.
    const vec3 trees[][3] = {
        {rgb(0x42703A), rgb(0x6A8A3C), rgb(0xD2CC5C)}, {rgb(0x64513F), rgb(0x846A50), rgb(0xC89E6C)},
        {rgb(0x3C383E), rgb(0x4C4442), rgb(0x74665A)}, {rgb(0x2A4640), rgb(0x3E5E30), rgb(0x869A44)},
        {rgb(0x30493A), rgb(0x3E5E30), rgb(0x869A44)}, {rgb(0x2A4A38), rgb(0x557836), rgb(0x98AC48)},
        {rgb(0x2E6442), rgb(0x467842), rgb(0x9CAE56)}, {rgb(0x5C7840), rgb(0x849640), rgb(0xCCC85E)},
        {rgb(0xC8B888), rgb(0xD8CCB0), rgb(0xF0E6D2)}};
    static_assert(std::size(tones) + std::size(trees) == Tones);
    for (int y = 0; y < table.height; ++y) {
        for (int x = 0; x < 64; ++x) {
            const float light = x / 63.f;
            vec3 color;
            if (y / 4 < Crown) {
                color = glm::mix(deep, tones[y / 4], light);
            } else {
                const vec3* tree = trees[y / 4 - Crown];
                color = light < .5f ? glm::mix(tree[0], tree[1], 2 * light)
                                    : glm::mix(tree[1], tree[2], 2 * light - 1);
                // Bark is dark green only where almost no light reaches it, deep between the leaves.
                if (y / 4 == Bark || y / 4 == WhiteBark)
                    color = glm::mix(trees[Needles - Crown][0], color, std::min(1.f, 10 * light));
            }
            table.at(x, y) = vec4(color, y / 4 == Heart ? .75f : 1);
        }
    }
    return table;
}

namespace {

constexpr float Whole = 1.41421f;  // distance from the middle of a square with sides of 2 to its corners

// Draws a pixel near an edge. `inside` is the distance from the edge in pixels. The alpha rises over a few
// pixels, so that a GPU can find the exact edge when it interpolates between them.
void cover(vec4& pixel, float inside, vec3 color) {
    const float alpha = std::clamp(.5f + inside / 4, 0.f, 1.f);
    if (alpha >= std::min(.5f, pixel.a)) pixel = vec4(color, std::max(alpha, pixel.a));
}

const vec4 Bare(vec3(.75f), 0);

// Parts of the picture, each with its centre and half its size.
constexpr Foliage::Part Spray{{.125f, .125f}, .125f}, Trunk{{.375f, .375f}, .08f},
    Poplar{{.125f, .375f}, .125f}, Thicket{{.375f, .125f}, .125f}, WholeFir{{.75f, .25f}, .25f},
    Grass{{.25f, .75f}, .25f}, Bough{{.75f, .75f}, .25f};
constexpr int Plain = 130;  // x and y of a white pixel, for faces with a plain colour

struct Leaf {
    vec2 at, along;  // `along` points from the leaf's middle to its tip
    float tone;
};

// Paints leaves, each over the previous ones. Coordinates go from -1 to 1, to the right and downwards.
Texture painted(int size, const std::vector<Leaf>& leaves) {
    Texture picture(size, size, Bare);
    for (const Leaf& leaf : leaves) {
        const float length = glm::length(leaf.along);
        const vec2 along = leaf.along / length, middle = (leaf.at + 1.f) * (size / 2.f);
        const float reach = length * size * .55f;
        const glm::ivec2 low = glm::max(middle - reach, 0.f), high = glm::min(middle + reach, size - 1.f);
        for (int v = low.y; v <= high.y; ++v) {
            for (int u = low.x; u <= high.x; ++u) {
                const vec2 off = (vec2(u + .5f, v + .5f) - middle) / (size / 2.f * length);
                const float up = glm::dot(off, along), aside = off.y * along.x - off.x * along.y,
                            wide = std::abs(up) < 1 ? .5f * std::pow(1 - up * up, .7f) * (1 - .3f * up)
                                                    : 1 - std::abs(up);
                // One half of a leaf faces up, so it is brighter.
                const float tone = leaf.tone * (aside * along.x < 0 ? 1.08f : .96f);
                cover(picture.at(u, v), (wide - std::abs(aside)) * length * size / 2,
                      tone * glm::mix(vec3(.9f, 1, 1.1f), vec3(1), tone));
            }
        }
    }
    return picture;
}

// Leaves that point up and outwards, the lower ones in front, with darker leaves behind them. Some shoots are
// longer, so that the outline isn't a circle. No leaf reaches the border of the picture; otherwise, it would
// blend with the next picture on the texture when seen from afar.
std::vector<Leaf> cluster(int count, float size) {
    constexpr int Rim = 34;
    std::vector<Leaf> leaves;
    Dice dice(3);
    const auto reach = [](float turn) {
        return .8f + .1f * std::sin(3 * turn + 2.2f) + .08f * std::sin(7 * turn + .6f);
    };
    for (int i = 0; i < Rim; ++i) {
        const float turn = (i + dice(-.4f, .4f)) * glm::two_pi<float>() / Rim;
        const vec2 out(std::cos(turn), std::sin(turn));
        leaves.push_back({dice(.74f, .94f) * reach(turn) * out,
                          .17f * glm::normalize(out + vec2(dice(-.4f, .4f), -.55f)), .64f - .14f * out.y});
    }
    for (int i = 0; i < 12; ++i) {
        const float turn = i * glm::two_pi<float>() / 12;
        const vec2 out(std::cos(turn), std::sin(turn));
        leaves.push_back({.34f * out, .42f * out, .6f});
    }
    for (int i = 0; i < count; ++i) {
        const float far = std::sqrt((i + .5f) / count), turn = i * 2.4f;
        const vec2 out = far * reach(turn) * vec2(.92f * std::cos(turn), std::sin(turn));
        const float lean = 1.1f * out.x + dice(-.5f, .5f);
        leaves.push_back({(.96f - size) * out,
                          size * dice(.75f, 1.25f) * vec2(std::sin(lean), -std::cos(lean)),
                          .74f - .2f * out.y + dice(-.13f, .13f)});
    }
    std::ranges::stable_sort(leaves.begin() + Rim + 12, leaves.end(), {},
                             [](const Leaf& leaf) { return leaf.at.y; });
    return leaves;
}

// Low twigs side by side, the short ones in front.
std::vector<Leaf> twigs() {
    constexpr int Twigs = 26, Pairs = 6;
    std::vector<Leaf> leaves;
    Dice dice(4);
    for (int i = 0; i < Twigs; ++i) {
        const float foot = 1.7f * glm::fract(i * .618f) - .85f, lean = .4f * foot + dice(-.2f, .2f),
                    high = glm::mix(1.6f, .4f, float(i) / Twigs) * (1 - .4f * foot * foot) * dice(.8f, 1.1f);
        for (int k = 0; k <= Pairs; ++k) {
            const float up = float(k) / Pairs;
            const vec2 at = vec2(foot, 1) + high * up * vec2(std::sin(lean * up), -1);
            for (const float side : {-1, 1}) {
                const float turn = lean + side * glm::mix(1.1f, .4f, up) + dice(-.2f, .2f);
                const vec2 along = dice(.1f, .15f) * vec2(std::sin(turn), -std::cos(turn));
                leaves.push_back({at + along, along, glm::mix(.7f, 1.f, up) * dice(.82f, 1.14f)});
            }
        }
    }
    return leaves;
}

// A fir with hanging boughs, the upper ones in front.
std::vector<Leaf> firBoughs() {
    constexpr int Tiers = 15;
    std::vector<Leaf> leaves;
    Dice dice(6);
    for (int i = 0; i < Tiers; ++i) {
        const float down = 1 - (i + .5f) / Tiers, wide = .08f + .62f * std::pow(down, .85f);
        for (int k = 0; k < 13; ++k) {
            const float aside = (k % 2 ? 1 : -1) * (1 - k / 13.f), size = .17f * (.5f + .6f * down);
            const vec2 along = size * dice(.8f, 1.2f) * glm::normalize(vec2(1.3f * aside, .75f));
            leaves.push_back(
                {vec2(aside * wide, 1.86f * down - .93f + .1f * aside * aside * wide) + dice(-.02f, .02f),
                 along, .98f - .2f * std::abs(aside) - .1f * (k < 4) + dice(-.08f, .08f)});
        }
    }
    return leaves;
}

// Returns the leaves of a distant plant, of which only the outline matters. They point up and outwards, the
// lower ones in front. `wide` gets a height, from 0 at the foot to 1 at the top, and returns the plant's
// width there.
template <class Wide>
std::vector<Leaf> thick(int shoots, float size, Wide wide) {
    std::vector<Leaf> leaves;
    Dice dice(8);
    for (int i = 0; i < shoots; ++i) {
        const float up = 1 - (i + .5f) / shoots, aside = 2 * glm::fract(i * .618f) - 1,
                    lean = .7f * aside + dice(-.3f, .3f);
        leaves.push_back({vec2(aside * wide(up), .72f - (1.56f - 1.2f * size) * up),
                          size * dice(.7f, 1.3f) * vec2(std::sin(lean), -std::cos(lean)),
                          .62f + .34f * dice() - .1f * std::abs(aside)});
    }
    return leaves;
}

// A poplar is widest near the ground, where a short stem is visible.
std::vector<Leaf> poplarLeaves() {
    std::vector<Leaf> leaves = thick(
        170, .15f, [](float up) { return .74f * std::min(1.f, .7f + 2.4f * up) * std::pow(1 - up, .68f); });
    for (Leaf& leaf : leaves) {
        const float low = std::max(0.f, 4 * leaf.at.y - 2.1f);
        leaf.along *= 1 - .5f * low;
        leaf.tone *= 1 - .25f * low;
    }
    leaves.insert(leaves.begin(), Leaf{{0, .86f}, {0, -.2f}, .36f});
    return leaves;
}

// Vertical plates of bark, with dark cracks between them.
Texture paintedBark(int size) {
    Texture picture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const vec2 at = vec2(x, y) / float(size);
            const float bent = at.x + .04f * glm::simplex(at * vec2(3, 5)),
                        crack = std::abs(glm::simplex(vec2(bent * 9, at.y * 2.2f))),
                        tone = glm::mix(.46f, .96f, glm::smoothstep(.02f, .3f, crack)) +
                               .06f * glm::simplex(at * vec2(30, 9));
            picture.at(x, y) = vec4(vec3(tone), 1);
        }
    }
    return picture;
}

// Paints blades of grass that bend aside, the short ones in front.
Texture paintedGrass(int size) {
    Texture picture(size, size, Bare);
    constexpr int Blades = 9;
    Dice dice(5);
    for (int i = 0; i < Blades; ++i) {
        const float foot = glm::fract(i * .618f) - .5f, low = .14f * std::abs(foot) + dice(0, .06f),
                    high = glm::mix(.92f, .4f, float(i) / Blades) * dice(.8f, 1),
                    lean = .7f * foot + dice(-.3f, .3f), tone = dice(.76f, 1);
        for (int y = 0; y < size; ++y) {
            const float up = ((size - y) / float(size) - low) / high;
            if (up < 0 || up > 1) continue;
            const float middle = foot + lean * up * up,
                        wide = .06f * std::min(1.f, 6 * up + .3f) * std::pow(1 - up, .7f);
            for (int x = 0; x < size; ++x) {
                const float aside = (x + .5f) / (size / 2.f) - 1 - middle;
                cover(picture.at(x, y), (wide - std::abs(aside)) * size / 2,
                      vec3(glm::mix(.94f, tone - .12f * (aside > 0), std::min(1.f, 2 * up))));
            }
        }
    }
    return picture;
}

}  // namespace

// Grass and boughs are at the bottom of the texture: if another part were below them, it would show at their
// lower edge.
Texture Foliage::picture() {
    Texture picture(512, 512, Bare);
    const auto show = [&picture](Part part, Texture painted) {
        const glm::ivec2 corner((part.middle - part.half) * float(picture.width));
        for (int y = 0; y < painted.height; ++y) {
            for (int x = 0; x < painted.width; ++x) picture.at(corner.x + x, corner.y + y) = painted.at(x, y);
        }
    };
    show(Spray, painted(128, cluster(170, .155f)));
    // Paints bark also around `Trunk`; otherwise, trunks would have transparent edges from afar.
    show({Trunk.middle, .1f}, paintedBark(102));
    show(Poplar, painted(128, poplarLeaves()));
    show(Thicket, painted(128, thick(110, .24f, [](float up) { return .62f * std::sqrt(1 - up * up); })));
    show(WholeFir, painted(256, firBoughs()));
    show(Grass, paintedGrass(256));
    show(Bough, painted(256, twigs()));
    for (const int x : {0, 1}) picture.at(Plain + x, Plain) = picture.at(Plain + x, Plain + 1) = vec4(1);
    return picture;
}

void Foliage::leaf(const Corners& corners, int tone) {
    add(corners, tone, {vec2((Plain + 1) / 512.f), 0});
    cast(corners);
}

void Foliage::bark(const Corners& corners, int tone) { add(corners, tone, Trunk); }

void Foliage::leaves(const Corners& corners, int tone) {
    add(corners, tone, {Spray.middle, .57f * Spray.half});
    cast(corners);
}

void Foliage::bough(const Corners& corners, int tone) { add(corners, tone, Bough); }

void Foliage::spray(const Corners& corners) { add(corners, Shrub, Spray); }

void Foliage::puff(vec3 at, vec2 size, vec2 light, int tone) { face(at, size, light, tone, Spray); }

void Foliage::thicket(vec3 foot, vec2 size, vec2 light) {
    face(foot + vec3(0, 0, size.y), size, light, Crown, Thicket);
}

void Foliage::poplar(vec3 foot, vec2 size, vec2 light) {
    face(foot + vec3(0, 0, size.y), size, light, Crown, Poplar);
}

void Foliage::fir(vec3 foot, vec2 size, vec2 light) {
    face(foot + vec3(0, 0, size.y), size, light, Needles, WholeFir);
}

// Adds a picture that always faces the camera. A negative width shows its back.
void Foliage::face(vec3 at, vec2 size, vec2 light, int tone, Part part) {
    auto& vertices = add({{at, light.x}, {at, light.x}, {at, light.y}, {at, light.y}}, tone, part).vertices;
    const vec2 corners[]{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    ModelFile::Vertex* const own = &vertices.back() - 3;
    for (size_t i = 0; i < 4; ++i) own[i].normal = vec3(corners[i] * size, 0);
    // Every second picture is mirrored, so that neighbours don't look alike.
    if (vertices.size() % 8 < 4) std::swap(own[0].st, own[1].st), std::swap(own[2].st, own[3].st);
}

void Foliage::cast(const Corners& corners) {
    Face face{{}, {}, nullptr, &turf};
    for (const auto& corner : corners) face.points.push_back(corner.first);
    shadow.faces.push_back(std::move(face));
}

// Adds a face. Its corners are spread evenly around the centre of `part` in the picture.
ModelFile::Mesh& Foliage::add(const Corners& corners, int tone, Part part) {
    if (meshes.empty() || meshes.back().vertices.size() > 60000) {
        meshes.emplace_back();
        meshes.back().name = _name;
        meshes.back().material = _material;
        meshes.back().culling = _culling;
        meshes.back().turnsToEye = true;
    }
    ModelFile::Mesh& mesh = meshes.back();
    const uint16_t first = mesh.vertices.size();
    for (uint16_t i = 0; i < corners.size(); ++i) {
        const auto& [at, light] = corners[i];
        const vec2 uv((1 + 62 * std::clamp(light, 0.f, 1.f)) / 64, (tone + .5f) / Tones);
        const float turn = (i + .5f) * glm::two_pi<float>() / corners.size();
        mesh.vertices.push_back({{-at.y, at.z, at.x},
                                 vec3(0),
                                 uv,
                                 part.middle + Whole * part.half * vec2(std::cos(turn), std::sin(turn))});
        if (i > 1)
            mesh.indices.insert(mesh.indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
    }
    return mesh;
}

void Foliage::tuft(vec3 at, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), wide = dice(.24f, .42f);
    const vec3 side = wide * vec3(std::cos(turn), std::sin(turn), 0),
               up(.3f * side.y, -.3f * side.x, wide * dice(1.4f, 2));
    add({{at + side, .7f}, {at - side, .7f}, {at - side + up, 1}, {at + side + up, 1}}, 1 + (dice() > .45f),
        Grass);
}

void Foliage::flower(vec3 at, int kind, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), size = dice(.06f, .1f);
    const vec3 a = vec3(std::cos(turn), std::sin(turn), .5f) * size, b = vec3(-a.y, a.x, .3f * size);
    at.z += dice(.22f, .38f);
    leaf({{at + a, 1}, {at + b, .85f}, {at - a, .7f}, {at - b, .85f}}, 4 + kind);
}
