#include "Foliage.h"

#include <algorithm>

#include "Outdoors.h"

static constexpr int Tones = 13;  // four of leaves, four of flowers, and those of trees

Texture Foliage::greens() {
    Texture table(64, 4 * Tones);
    // In full light; deep in the leaves only the sky's is left.
    const vec3 deep(.1f, .16f, .19f);
    const vec3 tones[] = {{.44f, .52f, .2f}, {.52f, .58f, .22f}, {.64f, .65f, .25f}, {.78f, .72f, .36f},
                          {.95f, .78f, .2f}, {.93f, .9f, .8f},   {.8f, .24f, .12f},  {.56f, .5f, .8f}};
    // In the shade, between, and in the sun.
    const vec3 trees[][3] = {{rgb(0x42685A), rgb(0x708E42), rgb(0xBCC258)},
                             {rgb(0x685F60), rgb(0x846E58), rgb(0xB0906A)},
                             {rgb(0x3C383E), rgb(0x4C4442), rgb(0x74665A)},
                             {rgb(0x24443E), rgb(0x4E7030), rgb(0x98A644)},
                             {rgb(0x24443E), rgb(0x4E7030), rgb(0x98A644)}};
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
            }
            table.at(x, y) = vec4(color, y / 4 == Heart ? .75f : 1);
        }
    }
    return table;
}

namespace {

constexpr int Size = 256;         // of each of the two pictures
constexpr float Whole = .70711f;  // to its corners

// `inside` is how far the edge is away, in pixels. The alpha rises over a few of them, so that a card finds
// the edge between them, too.
void cover(vec4& pixel, float inside, vec3 color) {
    const float alpha = std::clamp(.5f + inside / 4, 0.f, 1.f);
    if (alpha >= std::min(.5f, pixel.a)) pixel = vec4(color, std::max(alpha, pixel.a));
}

void paintSpray(Texture& picture) {
    struct Leaf {
        vec2 at, along;
        float length, tone;
    };
    // From the rim inwards and upwards, each on those before it.
    constexpr int Leaves = 70;
    std::vector<Leaf> leaves;
    Dice dice(3);
    for (int i = 0; i < Leaves; ++i) {
        const float far = std::sqrt(1 - float(i) / Leaves), turn = i * 2.4f + dice(-.3f, .3f),
                    lean = turn + dice(-.7f, .7f);
        const vec2 out(std::cos(turn), std::sin(turn));
        leaves.push_back({.66f * far * out,
                          {std::cos(lean), std::sin(lean)},
                          dice(.2f, .32f),
                          .66f + .2f * (1 - far) + dice(0, .14f)});
    }
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at = vec2(x + .5f, y + .5f) / (Size / 2.f) - 1.f;
            for (const Leaf& leaf : leaves) {
                const vec2 off = at - leaf.at;
                const float along = glm::dot(off, leaf.along) / leaf.length,
                            aside = (off.y * leaf.along.x - off.x * leaf.along.y) / leaf.length,
                            wide = std::abs(along) < 1
                                       ? .5f * std::pow(1 - along * along, .7f) * (1 - .3f * along)
                                       : 1 - std::abs(along);
                // One half of a leaf looks up.
                const float tone = leaf.tone * (aside * leaf.along.x < 0 ? 1.08f : .96f);
                cover(picture.at(x, y), (wide - std::abs(aside)) * leaf.length * Size / 2,
                      tone * glm::mix(vec3(.9f, 1, 1.1f), vec3(1), tone));
            }
        }
    }
}

// Blades that bend aside, the short ones in front.
void paintGrass(Texture& picture) {
    constexpr int Blades = 26;
    Dice dice(5);
    for (int i = 0; i < Blades; ++i) {
        const float foot = dice(-.5f, .5f), high = glm::mix(.95f, .4f, float(i) / Blades) * dice(.8f, 1),
                    lean = .6f * foot + dice(-.3f, .3f), tone = dice(.74f, 1);
        for (int y = 0; y < Size; ++y) {
            const float up = (Size - y) / (Size * high);
            if (up > 1) continue;
            const float middle = foot + lean * up * up, wide = .05f * std::pow(1 - up, .6f) + .005f;
            for (int x = 0; x < Size; ++x) {
                const float aside = (x + .5f) / (Size / 2.f) - 1 - middle;
                cover(picture.at(Size + x, y), (wide - std::abs(aside)) * Size / 2,
                      vec3(tone - .1f * (aside > 0)));
            }
        }
    }
}

}  // namespace

Texture Foliage::picture() {
    Texture picture(2 * Size, Size, vec4(vec3(.75f), 0));
    paintSpray(picture);
    paintGrass(picture);
    for (const int x : {0, 1}) picture.at(x, 0) = picture.at(x, 1) = vec4(1);  // whatever is no leaf
    return picture;
}

void Foliage::leaf(const Corners& corners, int tone) {
    add(corners, tone, vec2(1) / vec2(2 * Size, Size), 0);
    cast(corners);
}

void Foliage::leaves(const Corners& corners, int tone) {
    add(corners, tone, {.25f, .5f}, .24f);
    cast(corners);
}

void Foliage::spray(const Corners& corners, int tone) { add(corners, tone, {.25f, .5f}, Whole); }

void Foliage::cast(const Corners& corners) {
    Face face{{}, {}, nullptr, &turf};
    for (const auto& corner : corners) face.points.push_back(corner.first);
    shadow.faces.push_back(std::move(face));
}

// They lie evenly round a place of the picture.
void Foliage::add(const Corners& corners, int tone, vec2 middle, float reach) {
    if (meshes.empty() || meshes.back().vertices.size() > 60000) {
        meshes.emplace_back();
        meshes.back().name = _name;
        meshes.back().material = _material;
        meshes.back().culling = _culling;
    }
    ModelFile::Mesh& mesh = meshes.back();
    const uint16_t first = mesh.vertices.size();
    const vec3 out = glm::cross(corners[1].first - corners[0].first, corners[2].first - corners[0].first);
    for (uint16_t i = 0; i < corners.size(); ++i) {
        const auto& [at, light] = corners[i];
        const vec2 uv((1 + 62 * std::clamp(light, 0.f, 1.f)) / 64, (tone + .5f) / Tones);
        const float turn = (i + .5f) * glm::two_pi<float>() / corners.size();
        mesh.vertices.push_back({{-at.y, at.z, at.x},
                                 {-out.y, out.z, out.x},
                                 uv,
                                 middle + reach * vec2(.5f * std::cos(turn), std::sin(turn))});
        if (i > 1)
            mesh.indices.insert(mesh.indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
    }
}

void Foliage::tuft(vec3 at, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), wide = dice(.35f, .6f);
    const vec3 side = wide * vec3(std::cos(turn), std::sin(turn), 0),
               up(.3f * side.y, -.3f * side.x, wide * dice(.7f, 1.1f));
    add({{at + side, .7f}, {at - side, .7f}, {at - side + up, 1}, {at + side + up, 1}}, dice() < .8f ? 2 : 3,
        {.75f, .5f}, Whole);
}

void Foliage::flower(vec3 at, int kind, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), size = dice(.06f, .1f);
    const vec3 a = vec3(std::cos(turn), std::sin(turn), .5f) * size, b = vec3(-a.y, a.x, .3f * size);
    at.z += dice(.22f, .38f);
    leaf({{at + a, 1}, {at + b, .85f}, {at - a, .7f}, {at - b, .85f}}, 4 + kind);
}
