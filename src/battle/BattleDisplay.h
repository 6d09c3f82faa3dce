#pragma once
#include <optional>
#include <string>

#include "data/BattleCodes.h"
#include "data/SkillCodes.h"
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"
#include "shell/Provided.h"

// All that the battle asks of its picture. `display/` answers; the defaults show nothing, so a battle also
// runs without it. Each of these leaves the scene in its destructor.

class AbstractEntity;
class GameplayWorld;
class Parachute;
class Transform3D;
namespace battle {
class Player;
}

// What floats over a prop (HeadIcon3D).
struct HeadMark {
    static constexpr double PROP_ARROW_HEIGHT = -2;
    virtual ~HeadMark() = default;
    virtual void createHeadIcon(bool /*owner*/, HEAD_ICON_TYPE /*mode*/, const Ref<Transform3D>& /*at*/,
                                double /*y*/) {}
    virtual void updateHeadIcon(double /*dt*/) {}
};

// One tank (PlayerDisplayObject). It is made after the tank's numbers and body, before its sounds and
// counters, and reads them in each frame. It is told only what is gone a moment later.
struct TankShow {
    enum class Hit { Plain, WeakPoint, Critical };
    virtual ~TankShow() = default;

    double radius = 0;     // of the circle that is tested against the view
    dvec3 gunPosition{0};  // y is the muzzle's height

    virtual mat4 displayTurretTransform() { return mat4(1); }  // the turret's place in the world
    virtual bool isDissolved() const { return false; }  // by a jammed radar: the minimap leaves the tank out

    virtual void addToScene() {}
    virtual void update(double /*dt*/) {}
    virtual void fire() {}
    virtual void explosion(dvec3 /*position*/, bool /*weakPoint*/) {}  // of a shell of this tank
    virtual void tankShake(double /*localX*/, double /*localY*/) {}
    virtual void showDamage(uint32_t /*damage*/, Hit, bool /*reduced*/) {}  // by the local tank
    virtual void showSkill(SKILL_SPECIAL_EFFECT_TYPE, bool /*starts*/) {}
};

// Moves the world's camera behind the local tank (PlayerFollowCameraController).
struct BattleCamera {
    enum class Shake { Fire, Tank, Bomber };
    virtual ~BattleCamera() = default;

    bool ENABLE_HORIZONTAL_SCROLL = true;  // a drag turns the view; the second lesson switches it off

    virtual void setFollowedEntity(battle::Player*) {}
    virtual vec3 targetDirection() const { return {0, 0, 1}; }
    virtual double fovRatio() const { return 1; }  // of the battle's field of view
    virtual void setCameraShake(Shake, std::optional<vec3> /*position*/ = {}) {}
    virtual void reset() {}

    // The turn that a drag has asked for and the turret has not made yet.
    virtual double yaw() const { return 0; }
    virtual void reduceYaw(double /*angle*/) {}  // both the yaw and the one it moves towards
    virtual void clearYaw() {}
    virtual bool isHorizontalLocked() const { return false; }
};

// What skills show on the ground (SpecialEffectManager).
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

// Makes all of these; none of its answers is null. What was given outlives what is made of it.
struct BattleDisplay : Provided<BattleDisplay> {
    virtual ~BattleDisplay() = default;
    // Both while the world is constructed, when it has its camera and its groups.
    virtual Ref<BattleCamera> camera(GameplayWorld&) { return make<BattleCamera>(); }
    virtual Ref<SkillShow> skills(GameplayWorld&) { return make<SkillShow>(); }

    virtual Ref<TankShow> tank(battle::Player&) { return make<TankShow>(); }
    virtual Ref<HeadMark> headMark() { return make<HeadMark>(); }
    virtual Ref<EdgeIcon> edgeIcon(AbstractEntity&, const std::string& /*imageFile*/) {
        return make<EdgeIcon>();
    }
    virtual Ref<ParachuteShow> parachute(Parachute&) { return make<ParachuteShow>(); }

    // The last act of a frame, for which all tanks and the camera must stand.
    virtual void updatePlayersIcon(const GameplayWorld&, double /*dt*/) {}
};
