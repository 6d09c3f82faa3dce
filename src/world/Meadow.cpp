/*
 * Builds the grass as one geometry of many tufts, combines it with a material that has the map's
 * turf texture, and keeps the mesh hidden until both textures have a size.
 */
#include "world/Meadow.h"

#include <cmath>
#include <glm/common.hpp>

#include "content/ResourceController.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/Geometry.h"
#include "engine/render/MeadowShader.h"
#include "engine/resource/TextureLoader.h"

static const Name Turf = "turf";

// Creates tufts of grass, in groups that are higher in the middle. Multiples of the constants in `home`,
// modulo 1, distribute the groups evenly.
static Ref<Geometry> tufts() {
    constexpr int Tufts = 560, Clump = 7;
    std::vector<float> corners;
    std::vector<uint16_t> indices;
    for (int i = 0; i < Tufts; ++i) {
        // The 7 tufts of a group share one `home`, as i / Clump drops the remainder. Group 2 gets
        // the fractions of 1.509756, 1.236068 and 1.13968, which are .509756, .236068 and .13968.
        const vec3 home = glm::fract(float(i / Clump) * vec3(.754878f, .618034f, .56984f));
        // The first tuft of a group stands in its middle and is raised by .45. The other 6 stand
        // around it, 1 radian apart, at distances from .008 to .02.
        const float turn = i % Clump + 6 * home.y, out = i % Clump ? .014f + .006f * std::sin(7 * turn) : 0;
        const vec3 tuft =
            home * vec3(1, .5f, 1) + vec3(out * std::cos(turn), i % Clump ? 0 : .45f, out * std::sin(turn));
        for (const vec2 corner : {vec2(0, 0), {1, 0}, {0, 1}, {1, 1}})
            corners.insert(corners.end(), {tuft.x, tuft.y, tuft.z, corner.x, corner.y});
        // Two triangles for each tuft. The highest index is 4 * 559 + 3 = 2239, which fits into 16
        // bits.
        for (const int corner : {0, 2, 1, 1, 2, 3}) indices.push_back(uint16_t(4 * i + corner));
    }
    const auto stream =
        VertexStream::fromVector(StreamUsage::STATIC, {&VertexComponent::XYZ, &VertexComponent::UV}, corners);
    return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{stream})},
                          IndexStream::fromVector(StreamUsage::STATIC, std::move(indices)));
}

Ref<Mesh> meadow(const std::string& texturePath) {
    // Built at the first call and shared by later meadows; the material is new for each.
    static const Ref<Geometry> geometry = tufts();
    const auto material = make<Material>(
        make<Effect>(make<MeadowShader>()),
        PropertySet{
            {Turf, TextureLoader::load(texturePath + "turf.atf", false)},
            {BasicProperties::DIFFUSE_MAP, TextureLoader::load(std::string(ResourceController::RES_PATH) +
                                                               "texture/scene/common/leaves.atf")},
            {BasicProperties::ALPHA_THRESHOLD, .5},
            {BasicProperties::BLENDING, GpuBlending::Coverage},
            {BasicProperties::TRIANGLE_CULLING, GpuFaces::None}});
    return make<Mesh>(geometry, material, "meadow");
}

void showMeadow(Mesh& meadow) {
    const auto isLoaded = [&](Name map) {
        return (*meadow.material()->getProperty(map).get<Ref<TextureResource>>())->width() > 0;
    };
    meadow.setVisible(isLoaded(Turf) && isLoaded(BasicProperties::DIFFUSE_MAP));
}
