/*
 * Runs a tank in battle: the local one is predicted from its joystick, while the others replay
 * commands taken from checkUserCmds. In a step the tank is first corrected by its last command,
 * then steered and moved, and at last its buttons take effect; _currentCmd carries the data
 * between these parts and may be empty. Frames between ticks mix the pose saved in _pre with the
 * hull's present one. A local shot changes the numbers at once but is shown later, and
 * _fireEffectWaits marks the gap.
 */
#include "battle/BattlePlayer.h"

#include <glm/geometric.hpp>

#include "battle/BoostEffects.h"
#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "game/player/BattleResults.h"
#include "net/messages/BattleSessionMessages.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "ui/animation/Juggler.h"
#include "world/TankInfoManager.h"

namespace battle {
namespace {

constexpr int32_t LightFrames = 60;
constexpr double NearDistance = 30, CameraDistance = 30;
// Seconds by which the effect of a shot is delayed. So less time passes between this effect and the
// explosion, which must wait for the server's answer.
constexpr double FireEffectDelay = 0.2;
constexpr uint32_t EditionWithoutFlags = 7;

double pivotOf(const TankInfo& tank) {
    const TankModelInfo* model = tankInfos().getTankModelInfo(tank.tankModelID);
    return model ? model->turretPosition.z : 0;
}

double interpolation() { return StateController::instance()->interpolation(); }

}  // namespace

// The PlayerIdentity base is built first, so tankInfo in the later initializers is the member
// already filled from `identity`. numericalObject is constructed after FieldTank, whose
// constructor therefore must not read it.
Player::Player(GameplayWorld& world, int32_t id, uint32_t team, PlayerIdentity identity)
    : PlayerIdentity(std::move(identity)),
      FieldTank(*world.physicalObject(), id, team, tankInfo, pivotOf(tankInfo), numericalObject),
      world(world),
      numericalObject(*this, id, tankInfo, isOwner) {
    if (Configuration::PACKAGE_PLATFORM() == EditionWithoutFlags) countryCode = "XB";
    _displayObject = BattleDisplay::current().tank(*this);
    _soundObject = std::make_unique<PlayerSoundObject>(*this);
    _boostEffects = std::make_unique<BoostEffects>(*this);
    if (!isOwner) return;
    world.cameraController().setFollowedEntity(this);
    _joystick = std::make_unique<Joystick>(*this);
}

Player::~Player() {
    endLife();
    if (isOwner) world.cameraController().setFollowedEntity(nullptr);
    world.hud().removePlayerScore(*this);
}

// --- State ---

void Player::activate() {
    active = true;
    _displayObject->addToScene();
    world.hud().addToScoreUI(*this);
}

void Player::setDissmissed(bool isDissmissed) {
    if (std::exchange(_isDissmissed, isDissmissed) == isDissmissed) return;
    hull.body().setActive(!isDissmissed);
}

void Player::restoreMoveState(const MoveState& state) {
    // Without a previous pose, the next frame shows the new place at once instead of gliding there
    // from the old one.
    _pre.reset();
    FieldTank::restoreMoveState(state);
}

void Player::born(glm::dvec2 position, double angle, bool paid) {
    setDissmissed(false);
    // A command left from the former life could hold a move state, and synchronize() would pull
    // the tank back to it in the next step.
    _currentCmd.reset();
    restoreMoveState({.pos = position, .ang = angle});
    numericalObject.reset2DefaultValue(paid);
    setAlive(true);
    if (!isOwner) return;
    world.hud().dismissScoreDialog();
    _joystick->clearAccState();
    world.cameraController().reset();
}

void Player::payToReborn() { world.networkObject().sendMsg(XMO_BC_RebornPay()); }

void Player::explosion(glm::dvec2 position) {
    if (_fireEffectWaits) showFire();  // a shell must not explode before its shot is shown
    // Reading hitsWeakPoint also clears it, so it counts for one explosion.
    _displayObject->explosion({position.x, _displayObject->gunPosition.y, position.y},
                              std::exchange(hitsWeakPoint, false));
    _soundObject->explosion(position);
}

void Player::showBoost(bool on) { _boostEffects->show(on); }

void Player::setSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type, bool on) {
    using enum SKILL_SPECIAL_EFFECT_TYPE;
    if (num(type) >= _specialEffects.size()) return;
    // Keeps this effect until endCriticalStrike() is called, since the damage number that follows needs it.
    if (type == CRITICAL_STRIKE && !on) return;
    _specialEffects.set(num(type), on);
    if (type == REPAIR_PACKAGE) numericalObject.repairTarget = 0;
    if (type == RADAR_JAMMING_RECEIVER && on && isOwner) world.hud().setMinimapAnimation();
    if (on) _soundObject->playSkill(type);
    _displayObject->showSkill(type, on);
}

HEAD_ICON_TYPE Player::headIcon() const {
    using enum HEAD_ICON_TYPE;
    if (isMarked) return ARROW;
    const BattleKind::Goal goal = world.kind().goal;
    if (goal == BattleKind::DIAMONDS && statisticObject.picked_diamond) return DIAMOND;
    if (goal == BattleKind::FUND && statisticObject.picked_fund) return FUND;
    return world.isLandWar() && statisticObject.picked_battle_score ? GEM : NULL_;
}

// --- Simulation steps ---

void Player::savePreMoveState() {
    _pre = {hull.position(), hull.angle()};
    turret.savePreMoveState();
}

bool Player::isNeedUpdate() const {
    return active && (isOwner ? world.frameSync.needUpdateLocal : world.frameSync.needUpdateRemote);
}

void Player::synchronize() {
    // _currentCmd is still the command of the previous step here, and its moveState tells where
    // the tank stood after that move. A tank that strayed from it is put right before the next
    // command steers it.
    if (isOwner || !_currentCmd || !_currentCmd->moveState) return;
    if (!agreesWith(*_currentCmd->moveState)) restoreMoveState(*_currentCmd->moveState);
}

void Player::updateJoystick(double dt) {
    hull.killOrthogonalVelocity();
    if (isOwner) {
        if (!alive) _joystick->clear();
        if (scopeMode()) {
            const double ratio = world.cameraController().fovRatio();
            // Scales the steering with the field of view: at a ratio of 0.5, a joystick x of 0.8
            // becomes 0.4.
            _joystick->setX(_joystick->x() * ratio);
            _joystick->setY(_joystick->y() * ratio);
        }
        // Makes a new command for this step, so no button or move state of the last one remains in
        // it.
        _currentCmd.emplace(world.frameSync.localGameFrame).setJoystickState(_joystick->x(), _joystick->y());
    } else {
        _currentCmd = checkUserCmds.popFirstMove();
    }
    if (_currentCmd) steer(_currentCmd->joystickX, _currentCmd->joystickY, dt);
}

void Player::updateMoveResult() {
    if (!_currentCmd) return;
    compensateHullTurn();
    // Physics has run by now, so this is the state at the end of the move, the kind that
    // synchronize() compares with on replay.
    if (isOwner) _currentCmd->moveState = moveState();
}

void Player::updateAction() {
    if (!_currentCmd) return;
    UserCmd& cmd = *_currentCmd;
    if (isOwner) {
        // takePress() stands left of the other checks, so it is called even if the tank can't fire
        // or has no mine.
        const auto pressed = [&](int key) { return _joystick->takePress(key); };
        cmd.fireButton = pressed(Joystick::FIRE_KEY) && numericalObject.canFire();
        cmd.mineButton = pressed(Joystick::MINE_KEY) && numericalObject.haveMine();
        cmd.n2oButton = pressed(Joystick::N2O_KEY) && numericalObject.haveN2O() &&
                        !numericalObject.haveEffect(EFFECT_TYPE::N2O, id);
        if (pressed(Joystick::SCOPE_KEY) && battleResults().isScopeUnlock()) setScopeMode(!scopeMode());
        cmd.scopeMode = scopeMode();
        cmd.skillButton1 = pressed(Joystick::SKILL_1_KEY);
        cmd.skillButton2 = pressed(Joystick::SKILL_2_KEY);
        cmd.skillButton3 = pressed(Joystick::SKILL_3_KEY);
        pendingUserCmds.addUserCmd(cmd);
    }
    if (cmd.fireButton) fire();
    if (cmd.n2oButton && isOwner) numericalObject.n2o();
}

void Player::updateAI() {
    if (alive) numericalObject.update();
    numericalObject.updateEffect();
    _soundObject->update();
}

void Player::fire() {
    if (!isOwner) return showFire();
    numericalObject.fire();
    // A second shot within the delay adds no second call; both share one effect.
    if (!std::exchange(_fireEffectWaits, true))
        juggler().delayCall({this, &Player::showFire}, FireEffectDelay);
}

void Player::showFire() {
    // explosion() may have shown the shot already. For example, a shot at 0 s whose explosion
    // comes at 0.1 s is shown then, and the delayed call at 0.2 s finds the flag cleared and
    // returns.
    if (isOwner && !std::exchange(_fireEffectWaits, false)) return;
    if (isOwner) world.cameraController().setCameraShake(BattleCamera::Shake::Fire);
    _displayObject->fire();
    _soundObject->fire();
}

// --- Display between the ticks ---

void Player::updateDisplay(double dt) {
    _boostEffects->update();
    _inFrustum = isOwner ? !scopeMode() : world.isInView(displayPosition(), _displayObject->radius);
    _displayObject->update(dt);
}

glm::dvec2 Player::displayPosition() const {
    // With x at 10 before the tick and 12 now, an interpolation of 0.25 displays 10.5.
    return _pre ? glm::mix(_pre->position, hull.position(), interpolation()) : hull.position();
}

double Player::displayAngle() const {
    return -(_pre ? glm::mix(_pre->angle, hull.angle(), interpolation()) : hull.angle());
}

double Player::turretDisplayAngle() const { return turret.displayAngle(interpolation()); }

glm::dvec2 Player::getLerpAngForwardDir(double angle) const {
    // displayAngle() is negated, so subtracting it adds the hull's angle: with the hull at 0.5 and
    // `angle` at 0.2, the forward direction is turned by 0.7.
    return QXUtility::rotatePoint(hull.FORWARD_DIR, angle - displayAngle());
}

std::optional<double> Player::detectCameraObstruct(std::string_view wallType) const {
    const glm::dvec2 forward = getLerpTurretForwardDir(), start = displayPosition() + forward * pivot,
                     eye = start - forward * CameraDistance,
                     side = glm::dvec2(-forward.y, forward.x) * (hull.bodyWidth() / 4);
    std::optional<double> nearest;
    // Looks for walls also to the left and right of the middle line, since a corner may hide half of the
    // tank.
    for (const double flank : {0, -1, 1}) {
        const auto wall = world.aiming().detectWall(start + flank * side, eye, wallType);
        if (!wall) continue;
        // Measures along the turret's direction, not along the slanted line of sight, so that the
        // three results compare. A wall point 12 units back and 1 aside counts as 12.
        const double behind = glm::dot(start - *wall, forward);
        nearest = std::min(nearest.value_or(behind), behind);
    }
    return nearest;
}

bool Player::isLight() const {
    // Frame 0 means not revealed yet. A tank revealed at frame 100 stays so through frame 160.
    return _lightFrame != 0 && world.frameSync.remoteGameFrame - _lightFrame <= LightFrames;
}

bool Player::isNearTank() const {
    const Player* local = world.localPlayer();
    return local && !isOwner && glm::distance(local->displayPosition(), displayPosition()) <= NearDistance;
}

std::string_view Player::isInBrushwoodHideTank() const {
    return bush.empty() || isLight() || isNearTank() ? std::string_view() : bush;
}

}  // namespace battle
