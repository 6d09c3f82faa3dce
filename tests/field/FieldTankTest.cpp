/*
 * Drives tanks through a small physics world and checks steering, catch-up steps, collisions,
 * aiming and the numbers behind firing. The fixture owns the world, the map and the tanks; add
 * places a tank and drive runs whole frames in a fixed order, either through the world or through
 * the hull's own step. Aiming then works on the same world and on the list of tanks. The last
 * tests need no world and use the tank's numbers alone.
 */
#include "field/FieldTank.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "field/Aiming.h"
#include "field/ContactListener.h"
#include "field/MapPhysicalObject.h"
#include "field/TankInfo.h"
#include "field/TankNumbers.h"

namespace {

constexpr double Pi = std::numbers::pi;
using enum EFFECT_TYPE;

const TankInfo Info{.tankAmmo = 4, .tankBodyLength = 8, .tankBodyWidth = 4, .explosion_injury_ratio = 2};

struct Numbers : TankNumbers {
    // The frame that remoteFrame reports. A test moves it by hand to make a message seem late.
    int32_t now = 0;
    explicit Numbers(int32_t id = 1) : TankNumbers(id, Info, true) {
        defaultHP = 100;
        defaultFireCoolDownFrames = 60;
        defaultLineAccFactor = 20;
        defaultAngAccFactor = 1.2;
        defaultTurretAccFactor = 2;
        // The constructor has changed only the defaults; this carries them over into the values in
        // use.
        reset2DefaultValue();
    }
    int32_t remoteFrame() const override { return now; }
};

struct Field : testing::Test {
    // Declared first and so destroyed last: the map and the tanks are built on this world.
    const std::unique_ptr<PhysicsWorld> physics = PhysicsWorld::make();
    MapPhysicalObject map{*physics};
    // A deque keeps its elements in place when it grows at the end. Each tank works with its entry
    // here, and listed holds pointers to the tanks, so a vector that moves its elements would
    // break both.
    std::deque<Numbers> numbers;
    std::deque<FieldTank> tanks;
    std::vector<FieldTank*> listed;

    FieldTank& add(glm::dvec2 position, double angle = 0, uint32_t team = 0) {
        // Equals the index of the new entries, so numbers[0] belongs to the first tank added.
        const int32_t id = int32_t(tanks.size());
        FieldTank& tank = tanks.emplace_back(*physics, id, team, Info, 0, numbers.emplace_back(id));
        tank.restoreMoveState({.pos = position, .ang = angle});
        tank.hull.body().setActive(tank.active = true);
        return *listed.emplace_back(&tank);
    }
    // A strip from x = -50 to 50 and one unit thick, with its near edge at y, listed
    // counter-clockwise.
    static Outline across(double y) { return {{-50, y}, {50, y}, {50, y + 1}, {-50, y + 1}}; }
    // Runs the given number of frames. Steering comes before the step that turns it into motion,
    // forces are cleared so that they do not add up over frames, and the gun is corrected last,
    // once the hull's turn in this frame is known.
    void drive(FieldTank& tank, int x, int y, int frames, bool fake = false) {
        for (; frames > 0; --frames) {
            tank.hull.killOrthogonalVelocity();
            tank.steer(x, y);
            fake ? tank.hull.fakeStep(FRAME_SECONDS) : physics->step(FRAME_SECONDS);
            physics->clearForces();
            tank.compensateHullTurn();
        }
    }
    Aiming aiming() { return {*physics, listed}; }
};

TEST_F(Field, TheHullFollowsTheGunOnlyWhileItDrivesAndTheGunKeepsItsDirection) {
    FieldTank& tank = add({0, 0});
    drive(tank, 30, 0, 5);
    // Five frames at a turret factor of 2 give 5 * 2 * 14 / 225, about 0.622 radians.
    const double aim = 5 * 2 * 14.0 / 225;
    EXPECT_NEAR(tank.aimAngle(), aim, 1e-9);
    EXPECT_EQ(tank.hull.angle(), 0);

    drive(tank, 0, 30, 90);
    EXPECT_NEAR(tank.hull.angle(), aim, 1e-5);
    EXPECT_EQ(tank.turret.angle(), 0) << "the hull has swung past the gun's direction";
    EXPECT_NEAR(glm::length(tank.hull.body().velocity()), 14.67, 0.02);
    const glm::dvec2 place = tank.hull.position();
    // One frame with the stick at rest must stop the tank completely; the comparison of the
    // positions is exact.
    drive(tank, 0, 0, 1);
    EXPECT_EQ(tank.hull.position(), place);

    // The stick's "forward" is the direction of the gun, even if the gun points backwards.
    tank.restoreMoveState({.turretAng = Pi});
    drive(tank, 0, 30, 15);
    EXPECT_LT(tank.hull.position().y, -5);
}

TEST_F(Field, ACatchUpStepMovesATankAsTheWorldDoesBoostIncluded) {
    FieldTank& tank = add({0, 0});
    MoveState ends[2];
    for (const bool fake : {false, true}) {
        tank.restoreMoveState({});
        numbers[0].n2o();
        drive(tank, 17, 0, 40, fake);  // the stick only turns the gun; the boost drives the tank
        EXPECT_NEAR(glm::length(tank.hull.body().velocity()), 30, 0.01);
        numbers[0].reset2DefaultValue();
        drive(tank, -30, -20, 40, fake);
        // Index 0 holds the end of the run through the world, index 1 that of the catch-up steps.
        // The tank itself is left in the second state, which agreesWith then compares with the
        // first.
        ends[fake] = tank.moveState();
    }
    EXPECT_LT(glm::distance(ends[0].pos, ends[1].pos), 0.01);
    EXPECT_TRUE(tank.agreesWith(ends[0]));
    ends[0].pos.x += 0.27;
    EXPECT_FALSE(tank.agreesWith(ends[0]));
}

TEST_F(Field, TheStickForAWantedTurnGivesThatTurn) {
    FieldTank& tank = add({0, 0});
    const auto wanted = tank.turret.getControlValueFrom(-0.2);
    tank.turret.applyJoysick(wanted->control);
    tank.turret.step(FRAME_SECONDS);
    // Angles wrap into the range from 0 to a full turn, so -0.2 is read back as 2 * Pi - 0.2.
    EXPECT_NEAR(tank.turret.angle(), 2 * Pi - 0.2, 1e-9);
    // A turn of 99 is far more than one step can give, so the control stops at its limit. A turn
    // of 0 yields no control at all.
    EXPECT_NEAR(tank.turret.getControlValueFrom(99)->control, 2000.0 / 30, 1e-9);
    EXPECT_FALSE(tank.turret.getControlValueFrom(0));

    for (const bool scope : {false, true}) {
        numbers[0].scopeMode = scope;
        tank.turret.applyJoysick(1.0 / 30);
        EXPECT_NEAR(tank.turret.vel(), scope ? 2.0 / 30 : 0.1, 1e-9);
    }
}

TEST_F(Field, EveryWallStopsATankWithASoundAndABushDoesNeither) {
    std::vector<std::string> sounds;
    const ContactListener listener(*physics,
                                   [&](const char* sound, glm::dvec2, double) { sounds.push_back(sound); });
    map.createBrushwoods({{across(10), {"3"}}});
    map.createPhysicalBodies({{across(40), MapPhysicalObject::LOW_WALL_DEF}});
    EXPECT_EQ(map.brushwoodAt({0, 10.5}), "3");
    FieldTank& tank = add({0, 0});
    drive(tank, 0, 30, 80);
    // The wall begins at y = 40 and half the tank's length is 4, so its centre stops at 36. The
    // bush at 10 was crossed on the way without a sound.
    EXPECT_NEAR(tank.hull.position().y, 36, 0.1);
    add({0, -10});
    drive(tank, 0, -30, 60);
    EXPECT_EQ(sounds, (std::vector<std::string>{"wall_impact", "tank_impact"}));
}

TEST_F(Field, TheSightFindsTheNearestFoeThatNoBushHidesWhateverWallsStandBetween) {
    FieldTank &me = add({0, 0}, 0, 1), &far = add({0, 60}), &near = add({-2, 40}, Pi / 2);
    add({0, 20}, 0, 1);
    map.createPhysicalBodies({{across(30), MapPhysicalObject::NORMAL_WALL_DEF}});
    const auto target = aiming().sight(me).value();
    EXPECT_EQ(target.hitPlayer, &near);
    // The aim passes 2 units from the centre of the near tank, which is 0.5 of its half length of
    // 4. The addition falls evenly from 1.5 at 0.1 to 1 at 0.55, so it is 1.5 - 0.5 * 0.4 / 0.45,
    // about 1.056.
    EXPECT_NEAR(target.hitAddition, 0.5 / 0.9 + 0.5, 1e-6);
    EXPECT_GT(target.hitSide, 0);

    near.bush = "1";
    EXPECT_EQ(aiming().sight(me)->hitPlayer, &far);
    EXPECT_EQ(aiming().sight(me)->hitAddition, 2);
    // Being in the same bush as the target makes it visible again.
    me.bush = "1";
    EXPECT_EQ(aiming().sight(me)->hitPlayer, &near);
    // The aim now misses this tank, since it is seen from its narrow end.
    near.hull.body().setPose({-2.1, 40}, 0);
    EXPECT_EQ(aiming().sight(me)->hitPlayer, &far);
}

TEST_F(Field, AShellFliesOverLowWallsAndWrecksAndIsBentOntoANearMiss) {
    FieldTank &me = add({0, 0}), &foe = add({0, 110});
    add({0, 20}).alive = false;
    map.createBrushwoods({{across(10), {"3"}}});
    map.createPhysicalBodies({{across(30), MapPhysicalObject::LOW_WALL_DEF}});
    // The foe's side is 2 units from its centre, so at 7 the shell passes 5 units beside it and
    // still counts as a hit; at 8 it does not. Both tanks are of team 0, which does not make them
    // allies.
    for (const auto& [aside, hits] : {std::pair(0.0, true), {7.0, true}, {8.0, false}}) {
        foe.hull.body().setPose({aside, 110}, 0);
        EXPECT_EQ(aiming().detectFireCollision(me).targetPlayer == &foe, hits) << aside;
    }
    foe.hull.body().setPose({3, 110}, 0);
    // No living tank lies on the line of aim here, so the near miss counts. In the test above, a
    // direct hit on the far tank won over a closer near miss.
    EXPECT_EQ(aiming().sight(me)->hitPlayer, &foe);
    EXPECT_TRUE(aiming().detectTargetVisible({0, 0}, {0, 80}));

    map.createPhysicalBodies(
        {{across(70), MapPhysicalObject::HIGH_WALL_DEF}, {across(50), MapPhysicalObject::NORMAL_WALL_DEF}});
    EXPECT_NEAR(aiming().detectFireCollision(me).point.y, 50, 0.01);
    // Looks for high walls alone and so passes the normal wall at 50, which stops the shell.
    EXPECT_NEAR(aiming().detectWall({0, 0}, {0, 80}, MapPhysicalObject::HIGH_WALL_DEF)->y, 70, 0.01);
    EXPECT_FALSE(aiming().detectTargetVisible({0, 0}, {0, 80}));
}

TEST(TankNumbers, AHitIsWorthMoreTheNearerItPassesTheTurret) {
    // The steps scale with the second argument: 1, 5.5 and 15 are 0.1, 0.55 and 1.5 times 10. The
    // outer limit itself still counts, and just beyond it the addition is 0.
    for (const auto& [distance, addition] : {std::pair(0.0, 2.0), {1, 1.5}, {5.5, 1}, {15, 0.5}, {15.01, 0}})
        EXPECT_NEAR(Numbers().getHitAddition(distance, 10), addition, 1e-9) << distance;
}

TEST(TankNumbers, AMagazineRefillsShellByShell) {
    Numbers tank;
    while (tank.canFire()) tank.fire();
    EXPECT_EQ(tank.fireOverheatingFrames(), 60);
    EXPECT_EQ(tank.errorDegree(), 2);
    std::string shells;
    for (int frame = 1; frame <= 60; ++frame) {
        tank.cool(0, false);
        // Four shells share 60 frames, so one returns every 15. Noting the count one frame before
        // and at each return gives 0 and 1, then 1 and 2, up to 3 and 4.
        if (frame % 15 == 14 || frame % 15 == 0) shells += std::to_string(tank.shells());
        if (frame == 45) {
            EXPECT_NEAR(tank.coolingRing().right, 0.7515, 1e-9);
        }
    }
    EXPECT_EQ(shells, "01122334");
    EXPECT_EQ(tank.errorDegree(), 0);
}

TEST(TankNumbers, FireRatesStackAndEveryEndRestoresThem) {
    Numbers tank;
    tank.fire();
    tank.fire();
    tank.now = 3;
    tank.applyEffect(num(COOLANT), 1, 0, 0, 10, 10, 1);  // the message arrives three frames late
    EXPECT_EQ(std::pair(tank.fireCoolDownFrames, tank.fireOverheatingFrames()), std::pair(30, 13));
    // Of 10 frames, 3 had passed before the message came.
    EXPECT_EQ(tank.effects(COOLANT).at(1).left_frames, 7u);
    // Strengths add up before they divide: 60 / (1 + 1 + 0.5) = 24. When the first effect ends, 60
    // / 1.5 = 40 is left.
    tank.applyEffect(num(COOLANT), 0.5, 0, 3, 20, 20, 2);
    tank.applyEffect(num(COOLANT), 4, 0, 3, 20, 20, 2);  // an active effect keeps its strength
    EXPECT_EQ(tank.fireCoolDownFrames, 24);
    for (int frame = 0; frame < 7; ++frame) tank.updateEffect();
    EXPECT_EQ(tank.fireCoolDownFrames, 40);
    for (int frame = 0; frame < 13; ++frame) tank.updateEffect();
    EXPECT_EQ(tank.fireCoolDownFrames, 60);

    tank.applyEffect(num(SKILL_COOLANT), 1, 0, 3, 5, 5, 1);
    tank.applyEffect(num(COOLANT), 1, 0, 3, 50, 50, 1);
    for (int frame = 0; frame < 9; ++frame) tank.updateEffect();
    // Both effects still count after 9 frames, although 5 was given for the skill: 60 / (1 + 1 +
    // 1) = 20.
    EXPECT_EQ(tank.fireCoolDownFrames, 20);
    tank.reset2DefaultValue(true);
    EXPECT_EQ(tank.fireCoolDownFrames, 30)
        << "a paid rebirth keeps the effect of the pickup, but not that of the skill";
    tank.reset2DefaultValue();
    EXPECT_EQ(tank.fireCoolDownFrames, 60);
}

}  // namespace
