/*
 * Checks the position and size of the shadows and bullets that ResourcePovider builds. Each node's
 * transform is applied to two corners of a unit square, which gives its place on the ground
 * without drawing it.
 */
#include "content/ResourcePovider.h"

#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

namespace {

// The transformed lower left and upper right corners of a unit square.
std::pair<vec3, vec3> corners(const AbstractSceneNode& node) {
    return {transformPoint(node.transform, {-.5f, -.5f, 0}), transformPoint(node.transform, {.5f, .5f, 0})};
}
void expectNear(const vec3& a, const vec3& b) {
    EXPECT_LT(glm::distance(a, b), 1e-5f) << a.x << " " << a.y << " " << a.z;
}

}  // namespace

TEST(ResourcePovider, LaysShadowsOnTheGroundAndBulletsAhead) {
    TestRuntime runtime;
    std::vector<std::string> textures;
    // The maker hands each texture name to this callback, so the test needs no image files and can
    // compare the names in order.
    const ResourcePovider maker([&](const std::string& name, Mesh&) { textures.push_back(name); });

    const auto tank = corners(*maker.createTankShadow());
    // The shadow is 6 wide and 9.6 long, and its centre lies .5 ahead of the tank: -4.3 and 5.3
    // average to .5.
    expectNear(tank.first, {-3, .1f, -4.3f});
    expectNear(tank.second, {3, .1f, 5.3f});
    const auto item = corners(*maker.createItemShadow());
    expectNear(item.second, {3.6f, .01f, 3.6f});

    for (const auto device : {DeviceKind::Desktop, DeviceKind::Android}) {
        runtime.app.kind = device;
        const auto bullet = maker.createBullet();
        ASSERT_EQ(bullet->numChildren(), 2u);
        for (const auto& child : bullet->children()) {
            const auto& spark = dynamic_cast<Mesh&>(*child);
            EXPECT_EQ(spark.geometry(), ResourcePovider::QUAD_GEOMETRY());
            // The comparison counts as 1 on Android and 0 on the desktop.
            EXPECT_EQ(spark.material()->getProperty("diffuseFormat").number(), device == DeviceKind::Android);
            // Reaching from 0 to 1, both quads begin at the bullet's position.
            EXPECT_NEAR(corners(spark).first.z, 0, 1e-6);
            EXPECT_NEAR(corners(spark).second.z, 1, 1e-6);
        }
    }
    // Two sparks for each of the two devices.
    EXPECT_EQ(textures, (std::vector<std::string>{"tankShadow", "itemShadow", "impactSpark", "impactSpark",
                                                  "impactSpark", "impactSpark"}));
}
