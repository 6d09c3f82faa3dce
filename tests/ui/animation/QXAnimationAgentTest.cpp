#include "ui/animation/QXAnimationAgent.h"

#include <gtest/gtest.h>

#include "engine/scene/Transform3D.h"

namespace {

// The angle of a rotation about x.
double angle(const mat4& turn) { return -std::atan2(turn[1].z, turn[1].y); }

}  // namespace

TEST(QXAnimationShakeEx, SwingsUntilItsRoundsAreOver) {
    const struct {
        uint32_t steps;
        double damping;
        bool pendulum;
        std::vector<int> angles;  // in hundredths of a radian
    } cases[]{
        {4, 1.0 / 3, true, {1, 2, 3, 4, 3, 2, 1, 0, -1, 0, 0}},
        {2, 1, true, {1, 2, 1, 0, -1, -2, -1, 0, 0}},
        {2, 1, false, {1, 2, 1, 0, 0}},
        {0, 1, false, {1, 0, 0}},
    };
    for (const auto& c : cases) {
        QXAnimationShakeEx shake;
        shake.setShakeParam(0.01 * std::max(c.steps, 1u), 1, c.steps, 0, c.damping, c.pendulum);
        for (size_t i = 0; i < c.angles.size(); ++i) {
            EXPECT_EQ(shake.isShaking(), i + 1 < c.angles.size());
            EXPECT_NEAR(angle(shake.updateTransform(true)), 0.01 * c.angles[i], 1e-6) << c.steps << " " << i;
        }
    }
}

TEST(QXAnimationAgent, ShakesAnObjectAboutItsOwnPosition) {
    QXAnimationAgent agent;
    for (const double axis : {0.0, std::numbers::pi / 2}) {
        const auto shake = make<QXAnimationShakeEx>();
        shake->setShakeParam(std::numbers::pi / 2, 1, 1, axis);  // a quarter turn in one step
        agent.add(shake);
    }
    Transform3D turret;
    turret.setTo(10, 20, 30);
    ASSERT_TRUE(agent.update(true));
    // Calls it twice, which must have the same effect as one call.
    for (int i = 0; i < 2; ++i) agent.updateTransform(turret);
    // The shake that was added last is applied first. It rotates the point about z, from the y axis to the x
    // axis. The other shake rotates about x, so the point stays there.
    const vec3 top = transformPoint(turret.matrix4x4(), {0, 1, 0});
    EXPECT_NEAR(top.x, 11, 1e-5);
    EXPECT_NEAR(top.y, 20, 1e-5);
    EXPECT_NEAR(top.z, 30, 1e-5);
    EXPECT_FALSE(agent.update(false));  // both shakes have ended
    EXPECT_FALSE(agent.update(true));
    agent.updateTransform(turret);
    EXPECT_NEAR(transformPoint(turret.matrix4x4(), {0, 1, 0}).x, 11, 1e-5);
}
