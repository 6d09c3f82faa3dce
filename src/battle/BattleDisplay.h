#pragma once
#include <optional>
#include <string>

#include "data/BattleCodes.h"
#include "data/SkillCodes.h"
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"
#include "shell/Provided.h"

// The battle's interface to its 3D display, implemented in `display/`. The defaults show nothing, so that a
// battle also runs without a display. Each object leaves the scene in its destructor.

class AbstractEntity;
class GameplayWorld;
class Parachute;
class Transform3D;
namespace battle {
class Player;
}

// The icon that floats over a prop (HeadIcon3D).
struct HeadMark {
    static constexpr double PROP_ARROW_HEIGHT = -2;
    virtual ~HeadMark() = default;
    virtual void createHeadIcon(bool /*owner*/, HEAD_ICON_TYPE /*mode*/, const Ref<Transform3D>& /*at*/,
                                double /*y*/) {}
    virtual void updateHeadIcon(double /*dt*/) {}
};

// Shows one tank (PlayerDisplayObject). It is created after the tank's numbers and body, but before its
// sounds and counters. It reads the tank's state in each frame, so that only momentary events are reported to
// it.
struct TankShow {
    enum class Hit { Plain, WeakPoint, Critical };
    virtual ~TankShow() = default;

    double radius = 0;     // of the circle that is tested against the view
    dvec3 gunPosition{0};  // y is the muzzle's height

    virtual mat4 displayTurretTransform() { return mat4(1); }  // the turret's world matrix
    virtual bool isDissolved() const { return false; }         // hidden by radar jamming, also on the minimap

    virtual void addToScene() {}
    virtual void update(double /*dt*/) {}
    virtual void fire() {}
    virtual void explosion(dvec3 /*position*/, bool /*weakPoint*/) {}  // a shell of this tank explodes
    virtual void tankShake(double /*localX*/, double /*localY*/) {}
    virtual void showDamage(uint32_t /*damage*/, Hit, bool /*reduced*/) {}  // done by the local tank
    virtual void showSkill(SKILL_SPECIAL_EFFECT_TYPE, bool /*starts*/) {}
};

// Moves the world's camera behind the local tank (PlayerFollowCameraController).
struct BattleCamera {
    enum class Shake { Fire, Tank, Bomber };
    virtual ~BattleCamera() = default;

    bool ENABLE_HORIZONTAL_SCROLL = true;  // dragging turns the view; the second lesson switches it off

    virtual void setFollowedEntity(battle::Player*) {}
    virtual vec3 targetDirection() const { return {0, 0, 1}; }
    virtual double fovRatio() const { return 1; }  // relative to the battle's usual field of view
    virtual void setCameraShake(Shake, std::optional<vec3> /*position*/ = {}) {}
    virtual void reset() {}

    // The rotation that the player has requested by dragging, and the turret has not made yet.
    virtual double yaw() const { return 0; }
    virtual void reduceYaw(double /*angle*/) {}  // reduces both the current and the target value
    virtual void clearYaw() {}
    virtual bool isHorizontalLocked() const { return false; }
};

// Effects of skills on the ground (SpecialEffectManager).
struct SkillShow {
    virtual ~SkillShow() = default;
    virtual void applyEffect(SKILL_SPECIAL_EFFECT_TYPE, glm::dvec2 /*position*/) {}
    virtual void unapplyEffect(SKILL_SPECIAL_EFFECT_TYPE, glm::dvec2 /*position*/) {}
    virtual void updateDisplay(double /*dt*/) {}
};

// Points from the screen's edge to something out of view (IconDisplayObject).
struct EdgeIcon {
    virtual ~EdgeIcon() = default;
    virtual void updateIcon(bool /*inFrustum*/, double /*itemHeight*/, glm::dvec2 /*playerPosition*/) {}
};

// A falling drop (ParachuteDisplayObject).
struct ParachuteShow {
    virtual ~ParachuteShow() = default;
    virtual void update(double /*dt*/) {}
};

// Creates all of these, and never returns null. The arguments outlive the created objects.
struct BattleDisplay : Provided<BattleDisplay> {
    virtual ~BattleDisplay() = default;
    // Both are called by the world's constructor, when the camera and the groups exist.
    virtual Ref<BattleCamera> camera(GameplayWorld&) { return make<BattleCamera>(); }
    virtual Ref<SkillShow> skills(GameplayWorld&) { return make<SkillShow>(); }

    virtual Ref<TankShow> tank(battle::Player&) { return make<TankShow>(); }
    virtual Ref<HeadMark> headMark() { return make<HeadMark>(); }
    virtual Ref<EdgeIcon> edgeIcon(AbstractEntity&, const std::string& /*imageFile*/) {
        return make<EdgeIcon>();
    }
    virtual Ref<ParachuteShow> parachute(Parachute&) { return make<ParachuteShow>(); }

    // Called last in a frame, since it needs the final positions of all tanks and the camera.
    virtual void updatePlayersIcon(const GameplayWorld&, double /*dt*/) {}
};
