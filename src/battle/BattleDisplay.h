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

// Shows one tank (PlayerDisplayObject). It reads the tank's state in each frame, so only momentary events are
// reported to it. When it is created, the tank has no soundObject() yet.
struct TankShow {
    enum class Hit { Plain, WeakPoint, Critical };
    virtual ~TankShow() = default;

    double radius = 0;     // of a circle around the tank; used to check whether the tank is in view
    dvec3 gunPosition{0};  // y is the muzzle's height

    virtual mat4 displayTurretTransform() { return mat4(1); }  // the turret's world matrix
    // Whether radar jamming hides the name plate; the minimap then hides the tank, too.
    virtual bool isDissolved() const { return false; }

    virtual void addToScene() {}
    virtual void update(double /*dt*/) {}
    virtual void fire() {}
    virtual void explosion(dvec3 /*position*/, bool /*weakPoint*/) {}  // a shell of this tank explodes
    virtual void tankShake(double /*localX*/, double /*localY*/) {}
    // Shows the damage that the local tank has done to this one.
    virtual void showDamage(uint32_t /*damage*/, Hit, bool /*reduced*/) {}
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
    virtual void reduceYaw(double /*angle*/) {}  // called when the turret turns by `angle`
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

// A pickup that falls on its parachute (ParachuteDisplayObject).
struct ParachuteShow {
    virtual ~ParachuteShow() = default;
    virtual void update(double /*dt*/) {}
};

// Creates the display objects declared above, and never returns null. The arguments outlive the created
// objects.
struct BattleDisplay : Provided<BattleDisplay> {
    virtual ~BattleDisplay() = default;
    // camera() and skills() are called by the world's constructor, when the world's camera and the scene's
    // groups exist.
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
