#include <algorithm>
#include <array>
#include <cmath>

#include "Atlas.h"
#include "Camouflage.h"
#include "ModelRenderer.h"
#include "Recipes.h"
#include "TankShape.h"

namespace {

// Renders the icon of a paint: a piece of armour. `color` gets places in metres from the centre.
Texture swatch(const std::function<vec3(vec2)>& color) {
    const Paint coat{}, bolt{};
    Solid plate;
    const float x = 1.05f, z = .74f, cut = .2f;
    plate.slab({{x, -z + cut}, {x, z}, {-x + cut, z}, {-x, z - cut}, {-x, -z}, {x - cut, -z}}, {-.08f, .08f},
               coat, .05f);
    for (const vec2 corner : {vec2(1, 1), vec2(1, -1), vec2(-1, 1), vec2(-1, -1)})
        plate.turn({{-.12, .05}, {-.08, .065}}, vec3(corner.x * .84f, 0, corner.y * .54f), 1, bolt, 6);
    const Atlas atlas({&plate}, 64, {});
    ModelRenderer renderer(280, 200, {4.2f, .5f, 1.25f}, {0, 0, .02f}, 22.5f);
    renderer.add(atlas.mesh(0, "plate"), [&](const ModelRenderer::Spot& spot) {
        const vec2 at(spot.at.z, spot.at.y);
        const bool isBolt = spot.at.x > .082f, isRim = spot.normal.x < .95f;
        // Bolts and rim are worn down to the steel.
        const vec3 steel = rgb(isBolt ? 0x7C868A : 0x7A8488);
        return lobbyLight(vec4(isBolt || isRim ? steel : .98f * color(at), 1), isBolt ? .4f : .12f, spot);
    });
    return renderer.picture();
}

}  // namespace

void makePatterns(const Json& table, const FileSink& ship) {
    for (const Json& row : table["rows"].array()) {
        if (row["_motif"].isNull()) continue;
        const Camouflage motif(row["_motif"].text());
        const std::string id = std::to_string(int(row["model_id"].number()));
        // The pattern is darker where the shape of the tank gets less light.
        const Texture texture = allPartsAtlas().paint([&](const Atlas::Spot& spot) {
            return vec4(motif.shares(spot.at, spot.normal, .02f) * std::pow(formLight(spot), .2f), 1);
        });
        const std::string file = "assets/texture/tank/" + row["_motif"].text() + "_" + id;
        ship(file + ".atf", texture.reduced().png());
        ship(file + "_far.atf", texture.reduced(SkinSize / FarSkinSize).png());
        ship("assets/ui/icon/pattern/Motif_" + id + ".png", texture.reduced(SkinSize / 256).png());

        std::array<vec3, 3> colors;
        for (const auto& [place, column] : {std::pair(0, "color_r"), {1, "color_g"}, {2, "color_b"}})
            colors[place] = rgb(std::stoul(row[column].text(), nullptr, 16));
        const Texture icon = swatch([&](vec2 at) {
            const vec3 shares = motif.shares(vec3(at.x + 3, 0, at.y + 3) * 2.4f, {0, 1, 0}, .02f);
            return shares.x * colors[0] + shares.y * colors[1] + shares.z * colors[2] +
                   (1 - shares.x - shares.y - shares.z) * rgb(0x5E6140);
        });
        ship("assets/ui/icon/pattern/Pattern_" + id + ".png", icon.png(true));
    }
}

Texture decalIcon(const Texture& sign) {
    return swatch([&](vec2 at) {
        const vec2 place = vec2(at.x, -at.y) / 1.4f + .5f;
        const bool inside = glm::all(glm::lessThan(glm::abs(place - .5f), vec2(.49f)));
        const vec4 ink = inside ? sample(sign, place) : vec4(0);
        return glm::mix(rgb(0x4B5A44), vec3(ink), ink.a);
    });
}

// Makes a texture that repeats without a seam. Its red and green channels are patterns that drift over the
// tank; the blue one is how visible they are.
void makeNoise(const std::string& name, const Json& plan, const FileSink& ship) {
    constexpr int size = 256;
    const bool veins = plan["veins"].boolean();
    const uint32_t seed = plan["seed"].number();
    Texture texture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const vec2 at = vec2(x, y) / float(size);
            const float a = seamless(at, seed), b = seamless(at, seed + 10), c = seamless(at, seed + 20);
            // The shader reads the texture twice; red and green of the first reading shift the second one.
            // With `veins`, both vary less, since a strong shift would break the thin lines.
            const float line = (b - .5f) / .05f;
            texture.at(x, y) = veins ? vec4(.35f + .3f * a, .25f * std::exp(-line * line), c, 1)
                                     : vec4(a, b, std::clamp(3 * c - .9f, 0.f, 1.f), 1);
        }
    }
    ship("assets/texture/" + name + ".atf", texture.png());
}
