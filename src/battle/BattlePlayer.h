#pragma once
#include <bitset>
#include <optional>
#include <string>
#include <vector>

#include "battle/BattleDisplay.h"
#include "battle/PlayerNumericalObject.h"
#include "battle/PlayerSoundObject.h"
#include "battle/PlayerStatisticObject.h"
#include "field/FieldTank.h"
#include "field/TankInfo.h"
#include "field/UserCmds.h"

class BoostEffects;
class GameplayWorld;
class Joystick;

namespace battle {

// The driver of a tank, and the tank's model and equipment.
struct PlayerIdentity {
    uint32_t role_id = 0;  // 0 for a robot
    std::string nickname;  // as displayed
    uint32_t rankLevel = 0;
    std::string countryCode;
    uint32_t army_id = 0;
    std::string army_name;
    uint32_t army_icon = 0;
    TankInfo tankInfo;
    std::vector<uint32_t> techInfo;  // the types of the tank's technologies
    FLAG_TYPE flag = FLAG_TYPE::RED_FLAG;
    bool isOwner = false;  // the local tank, which is predicted; all others are replayed
};

// A tank in battle. Its body, turret and geometry are inherited from FieldTank.
class Player : public PlayerIdentity, public FieldTank, public Tracked {
public:
    Player(GameplayWorld& world, int32_t id, uint32_t team, PlayerIdentity identity);
    ~Player() override;

    GameplayWorld& world;
    PlayerNumericalObject numericalObject;
    PlayerStatisticObject statisticObject{*this};
    UserCmds pendingUserCmds{"PENDING"};  // commands of the local tank that are not sent yet
    UserCmds checkUserCmds{"CHECK"};      // commands of another tank that are not replayed yet

    TankShow& displayObject() const { return *_displayObject; }
    PlayerSoundObject& soundObject() const { return *_soundObject; }
    Joystick* joystick() const { return _joystick.get(); }  // null except for the local tank

    bool isAlive() const { return alive; }
    bool isActive() const { return active; }             // has entered play
    bool isDissmissed() const { return _isDissmissed; }  // off the field until its rebirth
    uint32_t status() const { return _status; }          // PLAYER_STATUS_TYPE
    bool isRobotManagedPlayer() const { return _status == PLAYER_STATUS_TYPE::ROBOT_MANAGED_PLAYER; }
    bool scopeMode() const { return numericalObject.scopeMode; }
    void setAlive(bool isAlive) { alive = isAlive; }
    void activate();
    void setDissmissed(bool isDissmissed);
    void setStatus(uint32_t status) { _status = status; }
    void setScopeMode(bool on) { numericalObject.scopeMode = on; }
    void restoreMoveState(const MoveState& state);  // moves the tank without interpolation
    void born(glm::dvec2 position, double angle, bool paid);
    void payToReborn();
    void explosion(glm::dvec2 position);  // a shell of this tank explodes
    bool hitsWeakPoint = false;           // whether the next explosion() shows the hit of a weak point
    void showBoost(bool on);              // speed lines and dust

    // Visible effects of skills on the tank.
    bool haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type) const { return _specialEffects.test(num(type)); }
    void setSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type, bool on);
    void endCriticalStrike() { _specialEffects.reset(num(SKILL_SPECIAL_EFFECT_TYPE::CRITICAL_STRIKE)); }
    bool isMarked = false;  // a lesson's arrow floats over the tank
    // The icon over the tank: this arrow, or the item to collect in this battle if the tank carries any.
    HEAD_ICON_TYPE headIcon() const;

    // The parts of a step, in the order in which the world calls them.
    void savePreMoveState();
    bool isNeedUpdate() const;  // active, and its timeline advances in this step
    void synchronize();
    void updateJoystick(double dt);
    void updateMoveResult();
    void updateAction();
    void updateAI();
    void updateDisplay(double dt);

    glm::dvec2 position() const { return hull.position(); }
    double radius() const { return hull.bodyLength() / 2; }
    // The tank's position and angles as displayed in this frame, interpolated between the last two ticks. The
    // angles are negated, as in the 3D scene.
    glm::dvec2 displayPosition() const;
    double displayAngle() const;
    double turretDisplayAngle() const;  // relative to the hull
    glm::dvec2 getLerpAngForwardDir(double angle) const;
    glm::dvec2 getLerpTurretForwardDir() const { return getLerpAngForwardDir(-turretDisplayAngle()); }
    bool inFrustum() const { return _inFrustum; }

    // Returns the distance to the nearest wall behind the turret that is at least as high as `wallType`.
    // Looks only as far as the camera's distance.
    std::optional<double> detectCameraObstruct(std::string_view wallType) const;

    void setLight(int32_t frame) { _lightFrame = frame; }  // called when a shot or a skill reveals the tank
    bool isLight() const;
    bool isNearTank() const;  // is near the local tank
    // The bush that the tank is in, or empty; updated each frame.
    std::string_view inBrushwoods() const { return bush; }
    std::string_view isInBrushwoodHideTank() const;  // inBrushwoods(), but empty if isLight() or isNearTank()
    bool isHidden = false;                           // a bush hides the tank from the local player

private:
    void fire();
    void showFire();

    struct Pose {
        glm::dvec2 position;
        double angle;
    };
    std::optional<Pose> _pre;  // position and angle before this tick; empty after restoreMoveState()
    std::optional<UserCmd> _currentCmd;
    uint32_t _status = 0;
    int32_t _lightFrame = 0;
    std::bitset<32> _specialEffects;
    bool _isDissmissed = true, _inFrustum = true, _fireEffectWaits = false;
    Ref<TankShow> _displayObject;
    std::unique_ptr<PlayerSoundObject> _soundObject;
    std::unique_ptr<BoostEffects> _boostEffects;
    std::unique_ptr<Joystick> _joystick;
};

}  // namespace battle
