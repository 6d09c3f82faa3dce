#include "Foliage.h"

#include <algorithm>

#include "Outdoors.h"

static constexpr int Tones = 12;  // four of leaves, four of flowers, and those of trees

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
                             {rgb(0x2A443C), rgb(0x465F30), rgb(0x72883C)}};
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
            table.at(x, y) = vec4(color, 1);
        }
    }
    return table;
}

void Foliage::leaf(const std::vector<std::pair<vec3, float>>& corners, int tone) {
    if (meshes.empty() || meshes.back().vertices.size() > 60000) {
        meshes.emplace_back();
        meshes.back().name = _name;
        meshes.back().material = _material;
        meshes.back().culling = QXChunk::TRIANGLE_CULLING_NONE;
    }
    ModelFile::Mesh& mesh = meshes.back();
    const uint16_t first = mesh.vertices.size();
    Face face{{}, {}, nullptr, &turf};
    for (const auto& [at, light] : corners) {
        const vec2 uv((1 + 62 * std::clamp(light, 0.f, 1.f)) / 64, (tone + .5f) / Tones);
        mesh.vertices.push_back({{-at.y, at.z, at.x}, {0, 1, 0}, uv, vec2(0)});
        face.points.push_back(at);
    }
    for (uint16_t i = 2; i < corners.size(); ++i)
        mesh.indices.insert(mesh.indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
    shadow.faces.push_back(std::move(face));
}

void Foliage::tuft(vec3 at, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), height = dice(.16f, .4f);
    const vec3 side(std::cos(turn), std::sin(turn), 0), lean(-side.y, side.x, 0);
    for (const int blade : {-1, 0, 1})
        leaf({{at + side * .08f, .5f},
              {at - side * .08f, .5f},
              {at + lean * .12f + side * (blade * .25f) + vec3(0, 0, height), 1}},
             dice() < .75f ? 1 : 2);
}

void Foliage::flower(vec3 at, int kind, Dice& dice) {
    const float turn = dice(0, glm::two_pi<float>()), size = dice(.06f, .1f);
    const vec3 a = vec3(std::cos(turn), std::sin(turn), .5f) * size, b = vec3(-a.y, a.x, .3f * size);
    at.z += dice(.22f, .38f);
    leaf({{at + a, 1}, {at + b, .85f}, {at - a, .7f}, {at - b, .85f}}, 4 + kind);
}
