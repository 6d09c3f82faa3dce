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

// Who drives a tank, and which.
struct PlayerIdentity {
    uint32_t role_id = 0;  // 0 for a robot
    std::string nickname;  // as it is shown
    uint32_t rankLevel = 0;
    std::string countryCode;
    uint32_t army_id = 0;
    std::string army_name;
    uint32_t army_icon = 0;
    TankInfo tankInfo;
    std::vector<uint32_t> techInfo;  // the types of its technologies
    FLAG_TYPE flag = FLAG_TYPE::RED_FLAG;
    bool isOwner = false;  // the local tank, which is predicted; all others are replayed
};

// A tank in battle. Its body, turret and geometry are FieldTank's.
class Player : public PlayerIdentity, public FieldTank, public Tracked {
public:
    Player(GameplayWorld& world, int32_t id, uint32_t team, PlayerIdentity identity);
    ~Player() override;

    GameplayWorld& world;
    PlayerNumericalObject numericalObject;
    PlayerStatisticObject statisticObject{*this};
    UserCmds pendingUserCmds{"PENDING"};  // the local tank's, not sent yet
    UserCmds checkUserCmds{"CHECK"};      // another tank's, not replayed yet

    TankShow& displayObject() const { return *_displayObject; }
    PlayerSoundObject& soundObject() const { return *_soundObject; }
    Joystick* joystick() const { return _joystick.get(); }  // of the local tank

    bool isAlive() const { return alive; }
    bool isActive() const { return active; }             // it has entered play
    bool isDissmissed() const { return _isDissmissed; }  // off the field until it is born again
    uint32_t status() const { return _status; }          // PLAYER_STATUS_TYPE
    bool isRobotManagedPlayer() const { return _status == PLAYER_STATUS_TYPE::ROBOT_MANAGED_PLAYER; }
    bool scopeMode() const { return numericalObject.scopeMode; }
    void setAlive(bool isAlive) { alive = isAlive; }
    void activate();
    void setDissmissed(bool isDissmissed);
    void setStatus(uint32_t status) { _status = status; }
    void setScopeMode(bool on) { numericalObject.scopeMode = on; }
    void restoreMoveState(const MoveState& state);  // the picture jumps there
    void born(glm::dvec2 position, double angle, bool paid);
    void payToReborn();
    void explosion(glm::dvec2 position);  // of a shell of this tank
    bool hitsWeakPoint = false;           // that shell
    void showBoost(bool on);              // speed lines and dust

    // What skills do to it, as far as it shows.
    bool haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type) const { return _specialEffects.test(num(type)); }
    void setSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type, bool on);
    void endCriticalStrike() { _specialEffects.reset(num(SKILL_SPECIAL_EFFECT_TYPE::CRITICAL_STRIKE)); }
    // What turns over it: a lesson's arrow, or what the battle is fought for and it carries.
    bool isMarked = false;
    HEAD_ICON_TYPE headIcon() const;

    // The parts of a step, in the order in which the world calls them.
    void savePreMoveState();
    bool isNeedUpdate() const;  // it is active, and its timeline advances
    void synchronize();
    void updateJoystick(double dt);
    void updateMoveResult();
    void updateAction();
    void updateAI();
    void updateDisplay(double dt);

    glm::dvec2 position() const { return hull.position(); }
    double radius() const { return hull.bodyLength() / 2; }
    // As this frame shows it, between the last two ticks. The angles are negated, as the scene turns.
    glm::dvec2 displayPosition() const;
    double displayAngle() const;
    double turretDisplayAngle() const;  // relative to the hull
    glm::dvec2 getLerpAngForwardDir(double angle) const;
    glm::dvec2 getLerpTurretForwardDir() const { return getLerpAngForwardDir(-turretDisplayAngle()); }
    bool inFrustum() const { return _inFrustum; }

    // How far behind the turret a wall of this type or a higher one stands, within the camera's distance.
    std::optional<double> detectCameraObstruct(std::string_view wallType) const;

    void setLight(int32_t frame) { _lightFrame = frame; }  // it has given itself away
    bool isLight() const;
    bool isNearTank() const;                                // to the local one
    std::string_view inBrushwoods() const { return bush; }  // as the world has found it for this frame
    std::string_view isInBrushwoodHideTank() const;         // the bush, if that hides it
    bool isHidden = false;                                  // there, from the local player

private:
    void fire();
    void showFire();

    struct Pose {
        glm::dvec2 position;
        double angle;
    };
    std::optional<Pose> _pre;  // before this tick; none after a jump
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
