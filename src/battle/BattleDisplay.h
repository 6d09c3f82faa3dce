#pragma once
#include <optional>
#include <string>

#include "data/BattleCodes.h"
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"
#include "shell/Provided.h"

// All that the battle asks of its picture. `display/` answers; the defaults show nothing, so a battle also
// runs without it. Each of these leaves the scene in its destructor.

class AbstractEntity;
class GameplayWorld;
class Parachute;
class TankDisplayObject;
class Transform3D;
namespace battle {
class Player;
}

// Name and health over a tank (PlayerIconDisplayObject).
struct NamePlate {
    virtual ~NamePlate() = default;
    virtual void showPlate(bool /*visible*/) {}
    virtual void setPlateLayer(uint32_t /*layer*/) {}   // told in every frame, mostly the same again
    virtual bool isDissolved() const { return false; }  // by a jammed radar: the minimap leaves the tank out
    virtual void setRobotManaged(bool) {}
    virtual void setTargetHealth(double /*share*/) {}
    virtual void setGemNumber(int32_t) {}
    virtual void addBuff(uint32_t /*type*/, double /*leftSecs*/, double /*totalSecs*/, double /*value*/,
                         int32_t /*fromID*/) {}
    virtual void delBuff(uint32_t /*type*/, int32_t /*fromID*/) {}
};

// What floats over a tank or a prop (HeadIcon3D).
struct HeadMark {
    static constexpr double PROP_ARROW_HEIGHT = -2;
    virtual ~HeadMark() = default;
    virtual void createHeadIcon(bool /*owner*/, HEAD_ICON_TYPE /*mode*/, const Ref<Transform3D>& /*at*/,
                                double /*y*/) {}
    virtual void updateHeadIcon(double /*dt*/) {}
    virtual void setVisible(bool) {}
};

// One tank (PlayerDisplayObject). It is made after the tank's numbers and body, before its sounds and
// counters.
struct TankShow {
    virtual ~TankShow() = default;

    // Marks that the tank sets, for its next explosion and its next change of health.
    bool show_red_point_explosion = false, show_red_point_text = false, show_reduce_hit = false;
    // What the show keeps up to date, and the tank and the world read.
    bool specEff_critical_strike = false, specEff_high_injury_fire = false, specEff_repair_package = false;
    double radius = 0;     // of the circle that is tested against the view
    dvec3 gunPosition{0};  // y is the muzzle's height
    vec3 screenPoint{0};   // z is the depth

    virtual TankDisplayObject* tank() { return nullptr; }
    virtual NamePlate* playerIconDisplayObject() { return nullptr; }  // the local tank has none
    virtual HeadMark* headIcon3D() { return nullptr; }
    virtual mat4 displayTurretTransform() { return mat4(1); }  // the turret's place in the world
    virtual bool visible() const { return true; }
    virtual void setVisible(bool) {}

    virtual void addToScene() {}
    virtual void removeFromScene() {}
    virtual void update(double /*dt*/) {}
    virtual void updatePlayIcon() {}  // puts the name plate at the screen point

    virtual void fire() {}
    virtual void explosion(dvec3 /*position*/) {}  // of a shell of this tank
    virtual void tankShake(double /*localX*/, double /*localY*/) {}
    virtual void setAlive(bool) {}  // told before the tank's own flag changes
    virtual void setBurning(bool) {}
    virtual void setDissmissed(bool) {}
    virtual void onHealthChanged(double /*unclampedHP*/, double /*defaultHP*/) {}
    virtual void handle3DHeadIconChanged(int32_t /*value*/, HEAD_ICON_TYPE /*mode*/) {}  // 0 removes it
    virtual void applyEffect(uint32_t /*EFFECT_TYPE*/) {}
    virtual void unapplyEffect(uint32_t /*EFFECT_TYPE*/) {}
};

// Moves the world's camera behind the local tank (PlayerFollowCameraController).
struct BattleCamera {
    enum class Shake { Fire, Tank, Bomber };
    virtual ~BattleCamera() = default;

    bool ENABLE_HORIZONTAL_SCROLL = true;  // a drag turns the view; the second lesson switches it off

    virtual void setFollowedEntity(battle::Player*) {}
    virtual vec3 targetDirection() const { return {0, 0, 1}; }
    virtual double fovRatio() const { return 1; }  // of the battle's field of view
    virtual void switchScope(bool /*scopeMode*/) {}
    virtual void setCameraShake(Shake, std::optional<vec3> /*position*/ = {}) {}
    virtual void reset() {}

    // The turn that a drag has asked for and the turret has not made yet.
    virtual double yaw() const { return 0; }
    virtual void reduceYaw(double /*angle*/) {}  // both the yaw and the one it moves towards
    virtual void clearYaw() {}
    virtual bool isHorizontalLocked() const { return false; }
};

// What skills show on tanks and on the ground (SpecialEffectManager). A `playerId` of -1 is the ground.
struct SkillShow {
    virtual ~SkillShow() = default;
    virtual void applyEffect(uint32_t /*type*/, int32_t /*playerId*/, glm::dvec2 /*position*/) {}
    virtual void unapplyEffect(uint32_t /*type*/, int32_t /*playerId*/, glm::dvec2 /*position*/) {}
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
};
