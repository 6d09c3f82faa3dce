/*
 * Checks what a battle draws by reading the scene's meshes, the counts of pooled effects and the
 * boxes of name plates, not by comparing images. A test calls begin(), which enters the battle and
 * puts three tanks at known places, then changes the state of a tank and calls show() to let the
 * display catch up. show() moves only display time, so tanks stay where a test puts them; tick()
 * is used where the battle itself must act. Field positions are pairs (x, y) that appear in the
 * scene as x and z, so lengths along y are compared with z.
 */
#include <gtest/gtest.h>

#include "battle/Parachute.h"
#include "battle/Prop.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/display/PlayerFollowCameraController.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "engine/render/Geometry.h"
#include "engine/render/SunShadowShader.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite2D.h"
#include "field/MapPhysicalObject.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "tests/battle/ScriptedBattle.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIText.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/TankDisplayObject.h"

namespace {

using glm::dvec2;
using enum SKILL_SPECIAL_EFFECT_TYPE;

struct EmptyHud : BattleHud {
    const Ref<UISprite> sprite = make<UISprite>();
    // The view fills the screen, since edge icons are placed in it and finger distances are
    // converted with it.
    EmptyHud() {
        sprite->setName("hud");
        sprite->initRectFullScreen();
    }
    Ref<UIView> view() override { return sprite; }
};
struct EmptyHuds : ScopedImplementation<BattleHudFactory> {
    Ref<BattleHud> hud(GameplayWorld&, Kind) override { return make<EmptyHud>(); }
};

// The player looks along y at an enemy 40 units ahead, with another enemy beside it.
struct BattlePicture : testing::Test, ScriptedBattle {
    static constexpr dvec2 Here{1000, 1000};
    EmptyHuds huds;

    explicit BattlePicture(GameSetup setup = {}) : ScriptedBattle(std::move(setup), Shown) {}
    void begin(BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE) {
        enter(type);
        tank().restoreMoveState({.pos = Here});
        tank(Foe).restoreMoveState({.pos = Here + dvec2(0, 40)});
        tank(Third).restoreMoveState({.pos = Here + dvec2(10, 40)});
        show(3);
    }
    // Draws frames, but doesn't run the battle's simulation.
    void show(double seconds = 0.02) {
        // One frame is 0.02 seconds: the default gives 1 frame, 0.1 gives 5 and 3 gives 150. The
        // picture is drawn once, after the last frame.
        for (int i = 0; i < std::lround(seconds * 50); ++i) {
            world().updateDisplay(0.02);
            uiWindow().update(0.02);
        }
        draw();
    }
    PlayerDisplayObject& shown(int32_t id) { return PlayerDisplayObject::of(tank(id)); }
    PlayerIconDisplayObject& plate(int32_t id = Foe) { return *shown(id).plate(); }
    void skill(SKILL_SPECIAL_EFFECT_TYPE type, int32_t id, bool starts = true, dvec2 at = {}) {
        // An id of 0 or more addresses a tank, and `at` is then ignored. A negative id addresses
        // the place `at`.
        if (id >= 0) return tank(id).setSpecialEffect(type, starts);
        starts ? world().skillShow().applyEffect(type, at) : world().skillShow().unapplyEffect(type, at);
    }
    static size_t items(const char* pool) { return EntityDisplayManager::instance()->numItems(pool); }
    // The camera's distance behind the tank, scaled to a field of view of 30 degrees.
    double behind() {
        // A narrower view needs a camera farther away for the same picture. If BATTLE_FOV were 60
        // degrees, a camera 11 units behind would count as 11 * 60 / 30 = 22. This holds only
        // while the tank stands at Here and the camera looks along y.
        return (Here.y - world().camera()->position().z) * Configuration::BATTLE_FOV / (std::numbers::pi / 6);
    }
    vec4 paint(int32_t id) {
        return *shown(id).tank().bodyModel()->material()->getProperty("sideColor").get<vec4>();
    }
};

TEST_F(BattlePicture, ATankThatCannotBeHarmedFlickers) {
    begin();
    const auto alpha = [&] {
        show(0.1);
        return shown(Foe).tank().bodyModel()->material()->getProperty("alpha").number();
    };
    EXPECT_EQ(alpha(), 1);
    tank(Foe).numericalObject.applyEffect(num(EFFECT_TYPE::INVINCIBLE), 1, 1, 0, 45, 45, Foe);
    EXPECT_LT(alpha(), 1);
    tank(Foe).numericalObject.isInvincible = false;
    EXPECT_EQ(alpha(), 1);
}

TEST_F(BattlePicture, ATankThrowsAShadowAndDustUnlessThatWouldBetrayIt) {
    begin();
    const auto shadows = [&] {
        show();
        return std::ranges::count_if(
            world().displayObject()->getDescendantsByType<Mesh>(),
            [](const Ref<Mesh>& mesh) { return mesh->name == "sunShadow" && mesh->visible(); });
    };
    const auto clouds = [] { return EntityDisplayManager::instance()->numItems("dust"); };
    tank(Foe).showBoost(true);
    EXPECT_EQ(shadows(), 3);
    EXPECT_EQ(clouds(), 1u);
    // A tank in a bush is hidden from its enemies, and its shadow or dust would give away where it
    // is.
    tank(Foe).restoreMoveState({.pos = world().map()->layout().brushwoodPoints.at(0).position});
    EXPECT_EQ(shadows(), 2);
    EXPECT_EQ(clouds(), 0u);
    tank(Foe).restoreMoveState({.pos = Here + dvec2(0, 40)});
    EXPECT_EQ(shadows(), 3);
    // The player's own tank is transparent in a bush, and a shadow would look like a hole in the ground.
    tank().restoreMoveState({.pos = world().map()->layout().brushwoodPoints.at(0).position});
    EXPECT_EQ(shadows(), 2);
}

TEST_F(BattlePicture, TheTargetIsOutlinedOnlyWhileItIsFullyVisible) {
    begin();
    const auto lines = [&] {
        show(0.1);
        return std::ranges::count_if(
            world().displayObject()->getDescendantsByType<Mesh>(),
            [](const Ref<Mesh>& mesh) { return mesh->name == "tankOutline" && mesh->visible(); });
    };
    EXPECT_EQ(lines(), 2) << "the hull and the turret each have an outline";
    {
        // The wall exists only in this block. It is 18 units wide and stands halfway between the
        // two tanks, and its end brings the outline back without a change to either tank.
        MapPhysicalObject wall(*world().physicalObject());
        const dvec2 at = Here + dvec2(0, 20);
        wall.createPhysicalBodies(
            {{{at + dvec2(-9, -1), at + dvec2(9, -1), at + dvec2(9, 0), at + dvec2(-9, 0)},
              MapPhysicalObject::NORMAL_WALL_DEF}});
        EXPECT_EQ(lines(), 0);
        EXPECT_TRUE(world().aim()) << "the sight must still find the tank behind the wall";
    }
    EXPECT_EQ(lines(), 2);
    tank(Foe).numericalObject.isInvincible = true;
    EXPECT_EQ(lines(), 0) << "the outline would be visible through the transparent tank";
    tank(Foe).numericalObject.isInvincible = false;

    const dvec2 bush = world().map()->layout().brushwoodPoints.at(0).position;
    // Puts the tanks 8 units apart on both sides of the bush's centre, so the sight finds the foe
    // while its hiding place keeps the outline off.
    tank(Me).restoreMoveState({.pos = bush - dvec2(0, 5)});
    tank(Foe).restoreMoveState({.pos = bush + dvec2(0, 3)});
    EXPECT_EQ(lines(), 0);
    EXPECT_TRUE(world().aim()) << "the enemy must be in the sight, since both tanks are in the same bush";
}

TEST_F(BattlePicture, PickupsBeforeTheTargetVanishUnlessThatWouldBetrayIt) {
    begin();
    // Returns the scale at which a new pickup at `at` is drawn, or 0 if it has vanished. The
    // pickup gets 20 steps of 0.05, one second in all, to change its size, and lives only until
    // the function returns.
    const auto size = [&](dvec2 at) {
        Prop prop(world(), 1000, 1, at);
        for (int i = 0; i < 20; ++i) prop.updateDisplay(0.05);
        show();
        float size = 0;
        for (const Ref<Mesh>& mesh : world().displayObject()->getDescendantsByType<Mesh>()) {
            const vec3 place = mesh->localToWorld(vec3(0));
            if (mesh->visible() && glm::distance(dvec2(place.x, place.z), at) < 0.1)
                size = std::max(size, glm::length(mesh->localToWorld({1, 0, 0}, true)));
        }
        return size;
    };
    EXPECT_EQ(size(Here + dvec2(0, 25)), 0);
    EXPECT_GT(size(Here + dvec2(8, 25)), 0);

    const dvec2 bush = world().map()->layout().brushwoodPoints.at(0).position;
    tank(Me).restoreMoveState({.pos = bush - dvec2(0, 5)});
    tank(Foe).restoreMoveState({.pos = bush + dvec2(0, 3)});
    show(0.1);
    EXPECT_TRUE(world().aim() && world().aim()->hitPlayer)
        << "the enemy must be in the sight, since both tanks are in the same bush";
    // Here a missing pickup would tell the player that an enemy is hidden behind it.
    EXPECT_GT(size(bush - dvec2(0, 1)), 0);
}

TEST_F(BattlePicture, OnlyTheTankInTheScopeUsesTheDetailedModel) {
    begin();
    // Returns the tanks that use the detailed model after five frames. The list is rebuilt in each
    // frame, so only the last one counts, while the position is checked in all five: a change of
    // model must not move the tank.
    const auto sharp = [&] {
        std::vector<int32_t> found;
        for (int frame = 0; frame < 5; ++frame) {
            sent<XMO_BC_PlayerUserCmds>();  // called because it also lets the game load pending files
            show();
            found.clear();
            for (const int32_t id : {Foe, Third}) {
                const TankDisplayObject& seen = shown(id).tank();
                if (!seen.far) found.push_back(id);
                const vec3 at = seen.bodyModel()->localToWorld({});
                EXPECT_LT(glm::distance(dvec2(at.x, at.z), tank(id).displayPosition()), 1e-3) << frame;
            }
        }
        return found;
    };
    const auto stand = [&](int32_t id, dvec2 offset) {
        tank(id).restoreMoveState({.pos = Here + offset});
        // Makes the new place the previous state too, so the display has no old place to move
        // from.
        tank(id).savePreMoveState();
    };
    using Ids = std::vector<int32_t>;
    const auto programs = [] { return ResourceLibrary::getResourceNum()["shaderBuffer"]; };
    EXPECT_EQ(sharp(), Ids{});
    const int made = programs();
    tank().setScopeMode(true);
    EXPECT_EQ(sharp(), Ids{Foe});
    // The foe has left the sight, but keeps the detailed model until another tank takes its place
    // there.
    stand(Foe, {-10, 40});
    EXPECT_EQ(sharp(), Ids{Foe});
    stand(Third, {0, 40});
    EXPECT_EQ(sharp(), Ids{Third});
    tank().setScopeMode(false);
    EXPECT_EQ(sharp(), Ids{});
    EXPECT_EQ(programs(), made) << "no shader program may be created during a battle";
}

TEST_F(BattlePicture, TheGroundThatAShadowFallsOnHasNoGaps) {
    begin();
    show();
    const auto meshes = world().displayObject()->getDescendantsByType<Mesh>();
    const auto& vertices =
        *(*std::ranges::find(meshes, "sunShadow", &Mesh::name))->geometry()->getVertexStream();
    const auto& numbers = vertices.getStreamByComponent(VertexComponent::XYZ)->data();
    std::set<std::pair<float, float>> corners;
    // Takes the first two numbers of each vertex. The set merges corners that neighbouring cells
    // share, so a grid of 2 by 3 cells would give 3 * 4 = 12. Corners that differ in the slightest
    // would stay apart and raise the count.
    for (size_t i = 0; i < numbers.size(); i += size_t(vertices.format().numFloats()))
        corners.emplace(numbers[i], numbers[i + 1]);
    EXPECT_EQ(corners.size(), (SunShadowShader::Columns + 1) * (SunShadowShader::Rows + 1));
}

TEST_F(BattlePicture, TheCameraMovesBackWithSpeedAndStaysInFrontOfWalls) {
    begin();
    EXPECT_NEAR(behind(), 22, 0.01) << "the distance is 16 plus the tank's length";
    const double top = tank().numericalObject.defaultMaxLinearSpeed();
    tank().hull.body().setVelocity({0, top});
    show(0.2);
    // At 8 units per second, 0.2 seconds add 1.6 to 22. The full distance at top speed is 28,
    // reached after 0.75 seconds.
    EXPECT_NEAR(behind(), 23.6, 0.01) << "the camera must move at most 8 units per second";
    show(3);
    EXPECT_NEAR(behind(), 28, 0.01);
    tank().hull.body().setVelocity({0, 0});

    {
        MapPhysicalObject wall(*world().physicalObject());
        const dvec2 at = Here + dvec2(0, tank().pivot - 5);
        wall.createPhysicalBodies(
            {{{at + dvec2(-9, -1), at + dvec2(9, -1), at + dvec2(9, 0), at + dvec2(-9, 0)},
              MapPhysicalObject::NORMAL_WALL_DEF}});
        // Three frames must suffice, so the limit of 8 units per second can't apply to a camera
        // that a wall pushes forward.
        show(0.06);
        EXPECT_NEAR(behind(), 5, 0.02);
    }
    show(0.5);
    EXPECT_NEAR(behind(), 5, 0.02) << "the camera must wait before it moves back";
    show(0.6);
    // The way from 5 to 9 takes 0.5 of the 1.1 seconds, which leaves about 0.6 for the wait.
    EXPECT_NEAR(behind(), 9, 0.2);
}

struct BattlePictureOnAPhone : BattlePicture {
    BattlePictureOnAPhone() : BattlePicture({.device = DeviceKind::Android}) {}
};

TEST_F(BattlePictureOnAPhone, AFingerAimsAndZoomsTheScopeUntilItIsTakenAway) {
    begin();
    auto& camera = static_cast<PlayerFollowCameraController&>(world().cameraController());
    const auto touch = [&](PointerEvent::Phase phase, int finger, double x) {
        rt().stage->pointer({PointerEvent::Kind::Touch, phase, finger, x, 300});
        InputController::instance()->update(0.02);
    };
    using enum PointerEvent::Phase;
    tank().setScopeMode(true);
    show();
    EXPECT_NEAR(world().camera()->position().y, shown(Me).gunPosition.y, 1e-4);

    touch(Down, 0, 400);
    touch(Move, 0, 500);
    // The finger moved 100 pixels to the right, which the HUD's scale converts first. Each
    // resulting unit turns the view by 0.0015, and a move to the right lowers the yaw.
    const double turn = -0.0015 * world().hud().view()->getAntiAdaptX(100);
    EXPECT_NEAR(camera.yaw(), turn, 1e-9);
    touch(Down, 1, 600);
    touch(Move, 1, 700);
    // The fingers were 100 apart at 500 and 600 and are now 200 apart, so the angle of view
    // halves.
    EXPECT_NEAR(camera.fov(), Configuration::SCOPE_FOV / 2, 1e-9);
    touch(Move, 1, 510);
    // At 500 and 510 the fingers are 10 apart, which would widen the view tenfold. The limit is
    // 1.25 times the normal angle.
    EXPECT_NEAR(camera.fov(), Configuration::SCOPE_FOV * 1.25, 1e-9);

    ASSERT_TRUE(camera.isHorizontalLocked());
    InputController::instance()->clear();
    InputController::instance()->update(0.02);
    EXPECT_FALSE(camera.isHorizontalLocked());
    show(0.5);
    // The view turns back evenly within one second: half the way after 0.5 seconds, and exactly 0
    // after 1.1.
    EXPECT_NEAR(camera.yaw(), turn / 2, 1e-9);
    show(0.6);
    EXPECT_EQ(camera.yaw(), 0);
}

TEST_F(BattlePicture, ATurretTurnsAboutItsPivot) {
    begin();
    // With a pivot of 0, a turret that turns about the tank's centre would pass as well.
    ASSERT_NE(tank(Foe).pivot, 0);
    tank(Foe).restoreMoveState({.pos = Here + dvec2(0, 40), .ang = 0.7, .turretAng = 2});
    tank(Foe).savePreMoveState();
    show();
    const Mesh& turret = *shown(Foe).tank().turretModel();
    const vec3 pivot = turret.localToWorld({0, 0, tank(Foe).pivot}),
               gun = turret.localToWorld({0, 0, 1}, true);
    EXPECT_LT(glm::distance(dvec2(pivot.x, pivot.z), tank(Foe).getFireStartPoint()), 1e-3);
    EXPECT_LT(glm::distance(dvec2(gun.x, gun.z), tank(Foe).getTurretForwardDir()), 1e-4);
}

TEST_F(BattlePicture, AShotFlashesFliesAndEndsAtAShield) {
    begin();
    // Fires a shot for the display only and returns how far ahead of the player the front end of
    // its bullet reaches in the first frame. Also checks that one bullet appears and is gone after
    // another 0.3 seconds.
    const auto reach = [&] {
        shown(Me).fire();
        show();
        EXPECT_EQ(items("bullet"), 1u);
        double front = 0;
        for (const auto& mesh : world().displayObject()->getDescendantsByType<Mesh>()) {
            if (mesh->name != "bullet" || !mesh->computedVisibility()) continue;
            // The two ends lie at -0.5 and 0.5 in the mesh's own space, and localToWorld()
            // stretches them to the drawn length.
            for (const float end : {-0.5f, 0.5f})
                front = std::max<double>(front, mesh->localToWorld({0, end, 0}).z);
        }
        show(0.3);
        EXPECT_EQ(items("bullet"), 0u);
        return front - Here.y;
    };
    EXPECT_GT(reach(), 36.5);
    skill(ELECTROMAGNETIC, Foe);
    EXPECT_NEAR(reach(), 35, 0.05);

    tank(Foe).numericalObject.hittedPlayerId = Me;
    tank().hitsWeakPoint = true;
    tank().explosion(Here + dvec2(0, 37));
    tank().explosion(Here + dvec2(0, 90));
    EXPECT_EQ(items("redhitting"), 1u);
    EXPECT_EQ(items("hitting"), 1u);
    EXPECT_EQ(tank(Foe).numericalObject.hittedPlayerId, -1) << "the shield must absorb the shot";
}

TEST_F(BattlePicture, TheOwnShotIsSeenOnceAndNoLaterThanItsHit) {
    begin();
    tank().joystick()->press(Joystick::FIRE_KEY);
    tick();
    // Pressing the key alone shows no flash yet. The hit then brings it at once, and the later
    // frames must not add a second one.
    EXPECT_EQ(items("firing"), 0u);
    tank().explosion(Here + dvec2(0, 37));
    EXPECT_EQ(items("firing"), 1u);
    show(0.3);
    EXPECT_EQ(items("firing"), 1u);
}

TEST_F(BattlePicture, TheNumbersOfQuickHitsRiseSeparatelyAndVanishAfterASecond) {
    begin();
    // Reads the texts on the plate with their heights, divided by the plate's scale so that its
    // size doesn't matter.
    const auto numbers = [&] {
        std::map<std::string, double> heights;
        for (const auto& child : plate().children()) {
            if (child->name().starts_with("text"))
                heights[static_cast<UIText&>(*child).text()] = child->alignPointY() / plate().scaleY();
        }
        return heights;
    };
    // At the first check the numbers are 0.62, 0.6 and 0.1 seconds old. After another 0.5 seconds
    // the first two have passed one second, and only "3" is left.
    for (const auto& [damage, secs] : {std::pair(1, 0.02), {2, 0.5}, {3, 0.1}}) {
        plate().showDamage(damage, TankShow::Hit::Plain, false);
        show(secs);
    }
    auto heights = numbers();
    ASSERT_EQ(heights.size(), 3u);
    EXPECT_TRUE(heights["1"] < -60 && heights["1"] > -90) << "the number must rise";
    // Smaller values are higher on the screen, so the newest number stands highest, even though it
    // has risen for the shortest time.
    EXPECT_TRUE(heights["1"] - heights["2"] > 30 && heights["2"] - heights["3"] > 30)
        << "the numbers must not overlap: " << testing::PrintToString(heights);
    show(0.5);
    heights = numbers();
    EXPECT_TRUE(heights.size() == 1 && heights.contains("3"));
}

TEST_F(BattlePicture, APlateShowsHealthOwnDamageAndOneMarkOfThree) {
    begin(BATTLE_TYPE::LAND_WAR_4V4);
    const auto hit = [&](double damage, bool mine) {
        tellAndTick(MSG(XMO_BC_PlayerGettingShot, m.id = Foe, m.byWhoId = mine ? Me : Third, m.dp = damage,
                        m.shock = m.isAlive = 1));
        show();
        const auto number = plate().children()["text"];
        const std::string text = number ? static_cast<UIText&>(*number).text() : "";
        show(1.1);
        return text;
    };
    EXPECT_EQ(hit(25, false), "");
    EXPECT_EQ(plate().find<UIImage>("head_health")->sprite2D()->horizontalPercent(), 0.75);
    skill(CRITICAL_STRIKE, Foe);
    skill(CRITICAL_STRIKE, Foe, false);
    EXPECT_EQ(hit(5, true), "CRITICAL 5") << "only a hit ends a critical strike";
    // After 25 and 5 the tank has 70 of 100 left, but the number must not be cut to 70.
    EXPECT_EQ(hit(90, true), "90") << "the shot that destroys a tank must show its whole damage";
    EXPECT_FALSE(plate().children()["text"]);

    const auto marks = [&] {
        show();
        // Joins the names of the visible marks, so two marks at the same time would not equal a
        // single name.
        std::string seen;
        for (const char* name : {"revenge", "head_gem_text", "offlineflag"})
            seen += plate().find(name)->visible() ? name : "";
        return seen;
    };
    // The marks are switched on from the weakest to the strongest, and the weaker conditions stay
    // true. When the revenge moves to another tank, the gem comes back.
    tank(Foe).setStatus(num(PLAYER_STATUS_TYPE::ROBOT_MANAGED_PLAYER));
    EXPECT_EQ(marks(), "offlineflag");
    tank(Foe).statisticObject.picked_battle_score = 3;
    EXPECT_EQ(marks(), "head_gem_text");
    NotifyCenter::instance()->notifyRevengeEvent(Foe);
    EXPECT_EQ(marks(), "revenge");
    NotifyCenter::instance()->notifyRevengeEvent(Third);
    EXPECT_EQ(marks(), "head_gem_text");
}

struct BattlePlates : BattlePicture {
    void stand(int32_t id, dvec2 offset) {
        tank(id).restoreMoveState({.pos = Here + offset});
        tank(id).savePreMoveState();
    }
    // Kills the player's tank. Otherwise it would always aim at some tank, and the name plate of that tank is
    // placed differently from the others.
    void aimAtNobody() {
        tank(Me).setAlive(false);
        show(2);
    }
    // Returns how far a tank's name plate is above its usual place.
    double rise(int32_t id) {
        const dvec2 at = tank(id).displayPosition();
        const vec3 top = world().getScreenPosition({at.x, shown(id).gunPosition.y + 1, at.y});
        // The usual centre is 20 units, adapted to the screen, above a point over the gun. Screen
        // y grows downwards, so a raised plate gives a positive result. Rounding lets an
        // undisturbed plate give exactly 0.
        return std::round(top.y - plate(id).getAdaptY(20) - plate(id).centerY());
    }
    Box ground(int32_t id) {
        const Box name = plate(id).find("head_name")->absRect();
        const Ref<UIView> flag = plate(id).find("flag");
        return flag->alpha() > 0 ? unite(flag->absRect(), name) : name;
    }
};

TEST_F(BattlePlates, ThatWouldOverlapAreStacked) {
    constexpr int32_t Fourth = 4;
    // Copies the last tank before begin(), since the battle takes its players from this list. The
    // number 4 must directly follow Third, because the loops count ids up and use id - Foe as an
    // index.
    tanks.push_back(tanks.back());
    tanks.back().id = tanks.back().role_id = Fourth;
    begin();
    aimAtNobody();
    // The plate of the tank behind gives way: with Foe at 70 and Third at 45, Foe's is raised. The
    // last case repeats the first to show that raised plates come down again.
    const struct {
        std::array<dvec2, 3> places;
        std::vector<int32_t> risen;
    } cases[] = {{{{{-18, 50}, {0, 50}, {18, 50}}}, {}},
                 {{{{0, 70}, {0, 45}, {25, 60}}}, {Foe}},
                 {{{{0, 50}, {2, 60}, {-2, 70}}}, {Third, Fourth}},
                 {{{{-18, 50}, {0, 50}, {18, 50}}}, {}}};
    for (const auto& [places, risen] : cases) {
        for (const int32_t id : {Foe, Third, Fourth}) stand(id, places[id - Foe]);
        show(1);
        std::vector<int32_t> found;
        for (const int32_t id : {Foe, Third, Fourth}) {
            if (rise(id) > 1) found.push_back(id);
            for (int32_t other = Foe; other < id; ++other)
                EXPECT_TRUE(intersect(ground(id), ground(other)).empty()) << id << " and " << other;
        }
        EXPECT_EQ(found, risen);
    }
    stand(Foe, {0, 50}), stand(Third, {0, 60}), stand(Fourth, {0, 70});
    tank(Foe).setAlive(false), tank(Fourth).setAlive(false);
    show(1);
    EXPECT_EQ(rise(Third), 0) << "plates must not move for a destroyed tank";
    EXPECT_EQ(rise(Fourth), 0);
}

TEST_F(BattlePlates, OfTheTargetAreAboveTheSightAndBelowTheOthers) {
    begin();
    stand(Foe, {0, 60}), stand(Third, {0, 50});
    show(2);
    EXPECT_GT(rise(Third), 10) << "the target's plate must be raised";
    EXPECT_LT(ground(Foe).y + ground(Foe).height, ground(Third).y + 1);
    EXPECT_EQ(plate(Third).find("flag")->alpha(), 1);
    EXPECT_EQ(plate(Foe).find("flag")->alpha(), 0) << "only the target's plate has a flag";
}

TEST_F(BattlePlates, AHuntersMarkCoversNoNameAboveIt) {
    begin();
    stand(Foe, {0, 60}), stand(Third, {0, 50});
    skill(HUNTER_MARK, Third);
    show(1);
    const UIView& mark = *plate(Third).find("hunter_mark");
    EXPECT_TRUE(mark.visible());
    EXPECT_TRUE(intersect(ground(Foe), mark.absRect()).empty());
}

TEST_F(BattlePlates, ChangePlacesOnceWhenTanksPassEachOther) {
    begin();
    aimAtNobody();
    stand(Foe, {0, 50});
    show();
    int changes = 0;
    bool foeIsUp = false;
    // Around 50 the swing reverses the order of the two tanks several times within about ten
    // frames. The plates must still swap only once.
    for (double distance = 60; distance > 30; distance -= 0.2) {
        stand(Third, {1, distance + std::sin(distance * 20)});  // the distance swings back and forth
        const double before = rise(Foe);
        show();
        EXPECT_LT(std::abs(rise(Foe) - before), 8) << "a plate must not jump";
        // exchange() stores the new order and returns the one of the frame before. The start value
        // false fits, since Third is farther away at first.
        if (const bool isUp = ground(Foe).y < ground(Third).y; std::exchange(foeIsUp, isUp) != isUp)
            ++changes;
    }
    EXPECT_TRUE(foeIsUp);
    EXPECT_EQ(changes, 1);
}

TEST_F(BattlePlates, OfTheTargetAreBrighterThanTheOthers) {
    begin();
    show(20);
    const float foe = paint(Foe).r, third = paint(Third).r;
    stand(Foe, {-10, 40});
    stand(Third, {0, 40});
    show(20);
    EXPECT_LT(paint(Foe).r, .8f * foe);
    EXPECT_GT(paint(Third).r, 1.2f * third);
}

TEST_F(BattlePicture, TheTwoOtherTeamsOfALandWarAreRedAndBlue) {
    // The colours depend on the viewer's team: team 1 is red for team 2, but blue for team 3.
    for (const auto& [own, foe, third] : {std::tuple(1u, 2u, 3u), {2u, 1u, 3u}, {3u, 2u, 1u}}) {
        tanks[0].team = own, tanks[1].team = foe, tanks[2].team = third;
        initialGameInfo.infos = {
            {.serial = 1, .team_id = 1}, {.serial = 2, .team_id = 2}, {.serial = 3, .team_id = 3}};
        begin(BATTLE_TYPE::LAND_WAR_3V3V3);
        EXPECT_EQ(plate(Foe).find<UIImage>("head_health")->filename, "FollowBlood.png") << own;
        EXPECT_EQ(plate(Third).find<UIImage>("head_health")->filename, "FollowBloodBlue.png") << own;
        EXPECT_GT(paint(Foe).r, 2 * paint(Foe).b) << own;
        EXPECT_GT(paint(Third).b, 2 * paint(Third).r) << own;
        leave();
    }
}

TEST_F(BattlePicture, ATankWhoseModelIsAlreadyLoadedIsPaintedToo) {
    begin();
    // The first display object has loaded the model already, so this one must have it, and its
    // paint, before another frame is run.
    PlayerDisplayObject again(tank(Foe));
    ASSERT_TRUE(again.tank().bodyModel());
    EXPECT_TRUE(again.tank().bodyModel()->material()->propertyExists("sideColor"));
}

TEST_F(BattlePicture, AJammedPlayerSeesAFoesPlateOnlyWhenHeFires) {
    begin();
    skill(RADAR_JAMMING_RECEIVER, Third);
    show(1.1);
    EXPECT_EQ(plate().alpha(), 1);
    skill(RADAR_JAMMING_RECEIVER, Me);
    show(1.1);
    EXPECT_TRUE(shown(Foe).isDissolved());
    shown(Foe).fire();
    // Read without a frame in between, so the shot must show the plate at once. It fades again
    // within 1.1 seconds.
    EXPECT_EQ(plate().alpha(), 1);
    show(1.1);
    EXPECT_TRUE(shown(Foe).isDissolved());
    skill(RADAR_JAMMING_RECEIVER, Me, false);
    show();
    EXPECT_EQ(plate().alpha(), 1);
}

TEST_F(BattlePicture, ATankThatLeavesTakesItsWreckFireAndShieldWithIt) {
    begin(BATTLE_TYPE::FREE_FAK_FUND_TYPE);
    const auto left = [&] {
        size_t sum = 0;
        for (const char* pool :
             {"tankBodyCrush", "tankTurretCrush", "wreck", "burning", "electromagnetic_shield",
              "electromagnetic_halo", "hunter_mark", "skill_boom_prepare", "fund"})
            sum += items(pool);
        return sum;
    };
    // The shield is started twice and must still exist once. One item in each of the nine pools
    // makes 9.
    for (const auto type : {HIGH_INJURY_FIRE, ELECTROMAGNETIC, ELECTROMAGNETIC, HUNTER_MARK, BOMBER_PREPARE})
        skill(type, Foe);
    tank(Foe).statisticObject.picked_fund = 1;
    tank(Foe).setAlive(false);
    show();
    EXPECT_EQ(left(), 9u);
    EXPECT_FALSE(shown(Foe).tank().visible());
    // Doesn't keep the plate alive, so it is empty once the last owner has let go.
    const Weak<UIView> label = &plate();
    world().removePlayer(tank(Foe));
    show();
    EXPECT_EQ(left(), 0u);
    EXPECT_EQ(items("tankShadow"), 2u);
    EXPECT_FALSE(label);
}

TEST_F(BattlePicture, ATreasureIsSeenOnlyWhereItsTankIs) {
    begin(BATTLE_TYPE::FREE_FAK_FUND_TYPE);
    battle::Player& foe = tank(Foe);
    foe.statisticObject.picked_fund = 1;
    show();
    EXPECT_EQ(items("fund"), 1u);
    // The treasure is still recorded as picked, so it must return when the tank is born again,
    // without being set a second time.
    foe.setAlive(false), foe.setDissmissed(true);
    show();
    EXPECT_EQ(items("fund"), 0u);
    foe.born(Here + dvec2(0, 40), 0, false);
    show();
    EXPECT_EQ(items("fund"), 1u);
}

TEST_F(BattlePicture, AStrikeEndsAWarningAndFlashesOnlyNearby) {
    begin();
    const dvec2 far = Here + dvec2(0, 105), near = Here + dvec2(0, 21);
    const auto flashes = [&] {
        // Draws without moving time on, so the flash can't run out here. The check covers both the
        // scene's time and whether the tank is drawn with a shader program that fits the scene's
        // present properties.
        draw();
        const PropertyConditions& built = shown(Me).tank().bodyModel()->drawCall()->pass().program.conditions;
        return world().scene().boomTime() > 0 &&
               built.matches(PropertyConditions::OfScene, world().scene().bindings());
    };
    skill(BOMBER_PREPARE, -1, true, near);
    skill(BOMBER_PREPARE, -1, true, far);
    skill(BOMBER, -1, true, far);
    EXPECT_FALSE(flashes());
    EXPECT_EQ(items("skill_boom_prepare"), 1u);
    skill(BOMBER, -1, true, near);
    EXPECT_EQ(items("skill_boom_prepare"), 0u);
    EXPECT_TRUE(flashes());
    // 21 of 105 units is a share of 0.2, and 1 - 0.2 = 0.8.
    EXPECT_NEAR(world().scene().properties.getProperty("distance").number(), 0.8, 1e-6);

    Scene& scene = world().scene();
    skill(BOMBER, -1, true, near);
    leave();
    EXPECT_EQ(scene.properties.getProperty("boomTime").number(), 0) << "the flash must end with the battle";
}

TEST_F(BattlePicture, AStrikeOnATankIsHeard) {
    begin();
    const auto& voices = dynamic_cast<FakeAudio&>(rt().audio).voices;
    const auto isStrike = [](const auto& voice) { return voice->path.ends_with("/Bomber.mp3"); };
    skill(BOMBER, Foe);
    EXPECT_EQ(std::ranges::count_if(voices, isStrike), 1);
}

TEST_F(BattlePicture, AnEdgeIconPointsToTheSideOnWhichADropLies) {
    begin();
    const Box hud = world().hud().view()->rect();
    uint32_t id = 100;
    // `x` is the expected share of the width of 1024, and `low` means the lower part of the
    // screen. The player looks along y, so a drop at -90 lies behind him and its icon is at the
    // bottom.
    for (const auto& [offset, x, low] : {std::tuple(dvec2(0, -90), 0.5, true),
                                         {dvec2(9, -90), 0.6, true},
                                         {dvec2(-80, 10), 0., false},
                                         {dvec2(80, 10), 1., false}}) {
        world().addEntity(make<Parachute>(world(), ++id, 1, Here + offset, 3));
        show(0.1);
        const auto icon = world().hud().view()->find("entity icon" + std::to_string(id));
        ASSERT_TRUE(icon && icon->visible());
        EXPECT_NEAR(icon->centerX() / 1024, x, 0.07) << offset.x;
        EXPECT_EQ(icon->centerY() > 600, low) << offset.x;
    }
    // The icons are found inside the HUD's view and must not stretch it.
    EXPECT_EQ(world().hud().view()->rect(), hud);
}

}  // namespace
