/*
 * Builds shadows and the bullet from one shared square, which each object places with its own
 * matrix. quad() makes the mesh and asks the callback for its texture, so a mesh is returned
 * without waiting for the picture. The matrices are multiplied so that the rightmost applies
 * first: an object is shaped, turned and then moved.
 */
#include "content/ResourcePovider.h"

#include <numbers>

#include "engine/render/BasicShader.h"
#include "engine/render/Geometry.h"
#include "engine/resource/EngineSettings.h"
#include "runtime/system/Runtime.h"

namespace {

constexpr float QuarterTurn = std::numbers::pi_v<float> / 2;

mat4 scaled(const vec3& factors) { return glm::scale(mat4(1), factors); }
mat4 moved(const vec3& way) { return glm::translate(mat4(1), way); }
mat4 turned(float angle, const vec3& axis) { return glm::rotate(mat4(1), angle, axis); }
// Lays the upright square on the ground: its height along y becomes length along z.
mat4 flat() { return turned(QuarterTurn, {1, 0, 0}); }

// Without depth writing, the whole square of a shadow can't hide what is drawn after it.
PropertySet shadow() {
    constexpr uint32_t darken = 327681;  // multiplies the background by the texture
    return {{"blending", darken},
            {"depthWriteEnabled", false},
            {"diffuseFormat", engineSettings().defaultSamplerFormat}};
}

}  // namespace

const Ref<Geometry>& ResourcePovider::QUAD_GEOMETRY() {
    static const Ref<Geometry> quad = [] {
        // Each corner is x, y, z, u, v. v runs against y, so the top edge has v = 0.
        std::vector<float> vertices{-.5f, -.5f, 0, 0, 1, .5f, -.5f, 0, 1, 1,
                                    -.5f, .5f,  0, 0, 0, .5f, .5f,  0, 1, 0};
        // Repeats the corners for the back of the square.
        vertices.insert(vertices.end(), vertices.begin(), vertices.begin() + 20);
        const auto stream = VertexStream::fromVector(StreamUsage::READ,
                                                     {&VertexComponent::XYZ, &VertexComponent::UV}, vertices);
        // Corners 4 to 7 repeat 0 to 3. The last two triangles use them in the opposite winding,
        // so the square is visible from both sides.
        return make<Geometry>(
            std::vector{make<VertexStreamList>(std::vector{stream})},
            IndexStream::fromVector(StreamUsage::READ, {0, 1, 2, 1, 3, 2, 6, 7, 5, 6, 5, 4}));
    }();
    return quad;
}

Ref<Mesh> ResourcePovider::quad(const std::string& name, const std::string& texture,
                                const PropertySet& look) const {
    // One effect serves all quads, while each mesh gets its own material.
    static const auto effect = make<Effect>(make<BasicShader>());
    auto mesh = make<Mesh>(QUAD_GEOMETRY(), make<Material>(effect, look), name);
    _loadTexture(texture, *mesh);
    return mesh;
}

Ref<Mesh> ResourcePovider::createItemShadow() const {
    auto mesh = quad("itemShadow", "itemShadow", shadow());
    // The slight lift keeps the shadow from flickering against ground at height 0.
    mesh->transform = moved({0, .01f, 0}) * flat() * scaled(vec3(7.2f));
    return mesh;
}

Ref<Mesh> ResourcePovider::createTankShadow(double tankWidth, double tankLength) const {
    auto mesh = quad("tankShadow", "tankShadow", shadow());
    // The default tank of 4 by 8 gets a shadow of 6 by 9.6. Scaling comes before flat(), so the
    // length is the y factor.
    mesh->transform = moved({0, .1f, .5f}) * flat() * scaled({1.5 * tankWidth, 1.2 * tankLength, 1});
    return mesh;
}

Ref<Group> ResourcePovider::createBullet() const {
    constexpr uint32_t brighten = 393218;
    const bool phone = rt().app.device() != DeviceKind::Desktop;
    const PropertySet look{{"blending", brighten},
                           {"depthWriteEnabled", false},
                           {"diffuseFormat", phone ? 1 : engineSettings().defaultSamplerFormat},
                           {"layer", 40}};
    auto group = make<Group>();
    // The quads are turned 45 degrees either way about z, then narrowed to .6 in x. Moving them by
    // .5 makes them reach from z = 0 to 1.
    for (const float side : {1.f, -1.f}) {
        const auto spark = quad("bullet", "impactSpark", look);
        spark->transform =
            moved({0, 0, .5f}) * scaled({.6f, 1, 1}) * turned(side * QuarterTurn / 2, {0, 0, 1}) * flat();
        group->addChild(spark);
    }
    return group;
}
