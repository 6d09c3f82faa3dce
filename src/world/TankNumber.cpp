/*
 * Makes flat meshes that show a player's two-digit number on a tank. turretNumber and hullNumber
 * work out the places from the tank's size, and paint builds one quad per digit at each place, all
 * in one mesh with its own material on the shared tank effect.
 */
#include "world/TankNumber.h"

#include <array>

#include "engine/render/Geometry.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/Mesh.h"
#include "world/TankEffect.h"
#include "world/TankInfoManager.h"

namespace {

// The upper left corner of the first digit, the vectors to the next digit and downwards, and the normal.
struct Place {
    vec3 corner, next, down, out;
};

// Returns a number of two digits. Leaves out numbers that have an offensive meaning in some countries.
uint32_t numberOf(uint32_t playerId) {
    constexpr std::array Unwanted{14u, 18u, 28u, 55u, 88u};
    uint32_t number = 10 + playerId % (90 - Unwanted.size());
    // Ascending order is needed, as each step tests the already raised value. Player 7 starts at
    // 17, becomes 18, which is unwanted too, and ends as 19. The highest start, 94, passes all
    // five and becomes 99, so two digits are always enough.
    for (const uint32_t one : Unwanted) number += number >= one;
    return number;
}

Ref<Mesh> paint(uint32_t playerId, const std::vector<Place>& places) {
    const uint32_t number = numberOf(playerId);
    std::vector<float> corners;
    std::vector<uint16_t> indices;
    for (const Place& place : places) {
        for (int i = 0; i < 2; ++i) {
            const float digit = float(i ? number % 10 : number / 10);
            // A vertex has 8 floats, so the division gives the index of this digit's first corner.
            // It must be computed before the four corners are appended.
            for (const int corner : {0, 1, 2, 0, 2, 3})
                indices.push_back(uint16_t(corners.size() / 8 + corner));
            for (const vec2 uv : {vec2(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
                constexpr float Above = .02f;  // distance from the paint
                const vec3 at =
                    place.corner + (float(i) + uv.x) * place.next + uv.y * place.down + Above * place.out;
                // The texture holds the ten digits side by side: 7 covers u from 0.7 to 0.8.
                corners.insert(corners.end(), {at.x, at.y, at.z, place.out.x, place.out.y, place.out.z,
                                               (digit + uv.x) / 10, uv.y});
            }
        }
    }
    const auto vertices = VertexStream::fromVector(
        StreamUsage::STATIC, {&VertexComponent::XYZ, &VertexComponent::NORMAL, &VertexComponent::UV},
        corners);
    const ParserMeshOptions look = TankEffect::instance()->meshOptions();
    const auto sand = make<Material>(look.effect, look.meshPropertics);
    sand->setProperties({{"diffuseMap", TextureLoader::load("assets/texture/tank/common/numerals.atf")},
                         {"alphaThreshold", .5},
                         {"triangleCulling", GpuFaces::None}});
    return make<Mesh>(make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                                     IndexStream::fromVector(StreamUsage::STATIC, std::move(indices))),
                      sand, "tank_number");
}

}  // namespace

Ref<Mesh> turretNumber(uint32_t playerId, const TankModelInfo& tank) {
    // The height (metres) at which all turrets begin. The higher the gun above it, the larger the turret.
    constexpr float Ring = 1.6f;
    // A gun at 1.9 gives size 1, and one at 2.2 gives 2; corner and digits scale alike.
    const float size = (float(tank.gunMuzzlePoisiton.y) - Ring) / .3f;
    return paint(playerId, {{vec3(0, Ring, 0) + size * vec3(-.92f, .595f, -2.08f),
                             {.39f * size, 0, 0},
                             {0, -.43f * size, 0},
                             {0, 0, -1}}});
}

Ref<Mesh> hullNumber(uint32_t playerId, const TankModelInfo& tank) {
    constexpr double WithSkirts = 3.75;
    // Callers must expect null for narrow hulls.
    if (tank.bodyWidth < WithSkirts) return nullptr;
    const float side = float(tank.bodyWidth) / 2;
    // The left number runs backwards from z = 1.54 and the right one forwards from 0.92, so both
    // cover the same 0.62 metres and read correctly from outside.
    return paint(playerId, {{{-side, 1.1f, 1.54f}, {0, 0, -.31f}, {0, -.34f, 0}, {-1, 0, 0}},
                            {{side, 1.1f, .92f}, {0, 0, .31f}, {0, -.34f, 0}, {1, 0, 0}}});
}
