/*
 * Drives a PhysicsWorld with hand-made bodies and checks their motion, sleep, contacts, ray casts
 * and the refusal of unusable input. Each test gets its own world from the fixture, gives bodies a
 * velocity or a force and then steps the world by the same fixed time. The contact callbacks only
 * count or change things while the world is busy, and the expectations follow once the steps are
 * done. Two tanks above each other touch when their centres are 6 apart, and several expected
 * positions rest on that.
 */
#include "runtime/base/Physics.h"

#include <gtest/gtest.h>

#include <cmath>
#include <glm/geometric.hpp>

#include "runtime/base/Error.h"
#include "tests/TestRuntime.h"

namespace {

// With 15 steps a second, a speed of 30 moves a body by 2 units in a step.
constexpr double dt = 1.0 / 15;

std::vector<glm::dvec2> box(double width, double height) {
    return {{-width / 2, -height / 2},
            {width / 2, -height / 2},
            {width / 2, height / 2},
            {-width / 2, height / 2}};
}

std::vector<glm::dvec2> ring(int corners, double radius) {
    std::vector<glm::dvec2> points;
    for (int i = 0; i < corners; ++i) {
        points.emplace_back(radius * std::cos(2 * M_PI * i / corners),
                            radius * std::sin(2 * M_PI * i / corners));
    }
    return points;
}

struct PhysicsTest : testing::Test {
    std::unique_ptr<PhysicsWorld> world = PhysicsWorld::make();

    PhysicsBody* tank(glm::dvec2 position) {
        PhysicsBody* body = world->create(true, position);
        body->add({.outline = box(4, 6),
                   .friction = 0,
                   .restitution = 0.01,
                   .density = 1,
                   .tag = std::string("Player")});
        // Replaces what the outline and density would give (4 by 6 at density 1 is a mass of 24).
        // With a mass of 1, a force is also the acceleration, which the reckoning in the first
        // test relies on.
        body->setMass({1, {0, 0}, 200});
        body->setDamping(1.25);
        body->setSpinDamping(1);
        return body;
    }
};

TEST_F(PhysicsTest, StepsAFreeBodyAsTheBattlesCatchUpReckonsIt) {
    PhysicsBody* body = tank({3, 4});
    glm::dvec2 position{3, 4}, velocity{0, 0};
    double angle = 0, spin = 0;
    for (int i = 0; i < 60; ++i) {
        // The force grows with each step and acts at the body's position, so it causes no turning.
        // The angle then depends on the spin alone.
        body->addForce({0, 20 + i}, body->position());
        body->setSpin(spin = 0.4);
        velocity += dt * body->force();
        velocity *= 1 - dt * 1.25;
        spin *= 1 - dt * 1;
        // A step may move a body by 2 units at most, so the speed is limited to 2 * 15 = 30. The
        // limit comes after the damping and before the move; in another order the positions would
        // drift apart.
        if (glm::length(dt * velocity) > 2) velocity *= 2 / glm::length(dt * velocity);
        position += dt * velocity;
        angle += dt * spin;
        world->step(dt);
        // Without this, the next addForce() would come on top of the earlier forces.
        world->clearForces();
        ASSERT_NEAR(body->position().y, position.y, 1e-3) << i;
        ASSERT_NEAR(body->velocity().y, velocity.y, 1e-3) << i;
        ASSERT_NEAR(body->angle(), angle, 1e-4) << i;
    }
    EXPECT_NEAR(velocity.y, 30, 1e-9);  // the maximum speed
}

TEST_F(PhysicsTest, HoldsABodyThatWasPutToSleepWhoeverRamsIt) {
    PhysicsBody *held = tank({0, 0}), *ram = tank({0, -8});
    held->setVelocity({0, 5});
    held->setAwake(false);
    ram->setVelocity({0, 25});
    for (int i = 0; i < 10; ++i) world->step(dt);
    EXPECT_EQ(held->position(), glm::dvec2(0, 0));
    EXPECT_FALSE(held->awake());
    // The ram starts with a gap of 2 and would touch at -6. The 0.1 above that allows for a slight
    // overlap.
    EXPECT_LT(ram->position().y, -5.9);
    EXPECT_DOUBLE_EQ(held->mass().mass, 1);
    EXPECT_NEAR(held->mass().inertia, 200, 1e-3);

    held->setAwake(true);  // awake again, it can be pushed
    ram->setVelocity({0, 25});
    for (int i = 0; i < 5; ++i) world->step(dt);
    EXPECT_GT(held->position().y, 0.5);
}

TEST_F(PhysicsTest, StopsATankAtAWallOfManyCornersWithOneContact) {
    PhysicsFixture* wall = world->create(false, {0, 0}, M_PI / 2)
                               ->add({.outline = ring(12, 10), .tag = std::string("High Wall")});
    int begun = 0, ended = 0;
    world->onContactBegin = [&](const PhysicsContact& contact) {
        ++begun;
        EXPECT_TRUE(contact.hasPoint);
        EXPECT_TRUE(contact.a == wall || contact.b == wall);
        EXPECT_GT(std::abs(contact.normal.y), 0.9);
    };
    world->onContactEnd = [&](const PhysicsContact&) { ++ended; };
    PhysicsBody* body = tank({0, 16});
    body->setVelocity({0, -25});
    for (int i = 0; i < 30; ++i) world->step(dt);
    // The wall's top is at 10 and half the tank's height is 3, so the tank comes to rest near 13.
    EXPECT_GT(body->position().y, 12);
    EXPECT_EQ(begun, 1);
    body->setPose({0, 40}, 0);
    world->step(dt);
    EXPECT_EQ(ended, 1);
}

TEST_F(PhysicsTest, CastsRaysToTheNearestFirstUpToTheAnswer) {
    const auto put = [&](double y, const char* name, bool sensor) {
        world->create(false, {0, y})
            ->add({.outline = ring(y == 30 ? 12 : 6, 2), .sensor = sensor, .tag = std::string(name)});
    };
    put(30, "far", false);
    put(10, "near", false);
    put(20, "bush", true);
    std::string seen;
    // A negative answer stands for the hit's own fraction. It cuts the ray off at that hit, so
    // nothing farther is reported. Any other answer is the fraction of the ray up to which hits
    // still count.
    const auto cast = [&](double from, double answer) {
        seen.clear();
        world->rayCast({0, from}, {0, 40}, [&](const PhysicsHit& hit) {
            seen += std::get<std::string>(hit.fixture->tag) + " ";
            return answer < 0 ? hit.fraction : answer;
        });
        return seen;
    };
    EXPECT_EQ(cast(0, 1), "near bush far ");
    EXPECT_EQ(cast(0, -1), "near ");
    // Half of the ray ends at y = 20. The bush begins at 20 - 1.73, a fraction of 0.46, but the
    // far shape begins at 28, a fraction of 0.7.
    EXPECT_EQ(cast(0, 0.5), "near bush ");
    EXPECT_EQ(cast(29.5, 1), "");  // a ray that starts inside a shape doesn't hit it
    EXPECT_EQ(cast(40, 1), "");
}

TEST_F(PhysicsTest, BearsOutlinesThatTheEngineWouldAbortOn) {
    PhysicsBody* body = world->create(false);
    EXPECT_EQ(body->add({.outline = {{0, 0}, {1, 0}, {2, 0}}}), nullptr);
    EXPECT_EQ(body->add({.outline = {{0, 0}, {1, 0}}}), nullptr);
    // The triangle is only 0.00001 high, which single precision can't tell from zero at
    // coordinates near 1000.
    EXPECT_EQ(body->add({.outline = {{1000, 1000}, {1010, 1000}, {1005, 1000.00001}}}), nullptr);
    EXPECT_EQ(body->add({.outline = {{0, 0}, {0.001, 0}, {0, 0.001}, {0.001, 0.001}}}), nullptr);
    EXPECT_NE(body->add({.outline = {{0, 0}, {4, 0}, {4, 0.001}, {2, 1}, {4, 4}, {0, 4}}}), nullptr);
    // At y = 2 the drawn outline ends at x = 2.67, so this point lies in the dent.
    EXPECT_TRUE(body->contains({3.5, 2}));  // the outline's dent is filled by its convex hull
    EXPECT_THROW(body->setPose({NAN, 0}, 0), Error);
}

TEST_F(PhysicsTest, LetsAContactHoldABodyOrWakeIt) {
    PhysicsBody *held = tank({0, 0}), *ram = tank({0, -8});
    held->setAwake(false);
    ram->setVelocity({0, 25});
    // Both bodies swap their state in the middle of a step: the held one is released and the ram
    // is held where it touched.
    world->onContactBegin = [&](const PhysicsContact&) {
        held->setAwake(true);
        ram->setAwake(false);
    };
    for (int i = 0; i < 5; ++i) world->step(dt);
    EXPECT_EQ(held->mass().mass, 1);
    EXPECT_NEAR(ram->position().y, -6, 0.5);
}

TEST_F(PhysicsTest, RefusesChangesInsideAContactAndGoesOn) {
    TestRuntime runtime;
    PhysicsBody* wall = world->create(false);
    wall->add({.outline = box(10, 1)});
    PhysicsBody* body = tank({0, 4});
    // The first refusal comes when the tank lands, the second when the wall is destroyed beneath
    // it. These are the two errors expected below.
    world->onContactBegin = world->onContactEnd = [&](const PhysicsContact&) { world->destroy(body); };
    body->setVelocity({0, -20});
    for (int i = 0; i < 5; ++i) world->step(dt);
    world->destroy(wall);
    EXPECT_EQ(runtime.takeErrors().size(), 2u);
    EXPECT_TRUE(body->awake());
}

}  // namespace
