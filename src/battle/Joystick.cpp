/*
 * Turns keys, or the stick on screen, into the numbers and press flags that the tank reads in a
 * tick. update() first takes the stick or the keys, then mixes in the camera's yaw while the scope
 * is open, and finally releases skills whose lock has run out. A press is stored only if press()
 * accepts it, and it stays until takePress() or clear() removes it. A skill is locked as soon as
 * it is pressed, and onSkillAnswered() later restarts or lifts that lock.
 */
#include "battle/Joystick.h"

#include <cmath>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "data/rows/BattleRows.h"
#include "game/garage/SkillManager.h"
#include "net/messages/BattleSkillMessages.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/NotifyCenter.h"
#include "sound/SoundController.h"
#include "ui/input/InputController.h"

namespace {

using Keys = std::array<uint32_t, 2>;
constexpr Keys Up{38, 'W'}, Down{40, 'S'}, Left{37, 'A'}, Right{39, 'D'};

struct Button {
    int key;
    Keys codes;
};
// Keys has two places, so a button with a single key repeats its code.
constexpr Button Buttons[] = {
    {Joystick::FIRE_KEY, {' ', 13}},    {Joystick::MINE_KEY, {'E', 'E'}},
    {Joystick::N2O_KEY, {'R', 'R'}},    {Joystick::SCOPE_KEY, {'Q', 'Q'}},
    {Joystick::SCORE_KEY, {'T', 'T'}},  {Joystick::SKILL_1_KEY, {'1', 97}},
    {Joystick::SKILL_2_KEY, {'2', 98}}, {Joystick::SKILL_3_KEY, {'3', 99}},
};

}  // namespace

// The overlay gets a reference to this object and reads _touch as an argument. It is therefore
// declared last in the class, and the other members are initialised before it.
Joystick::Joystick(battle::Player& player)
    : player(player),
      _touch(Configuration::controllerType() == Configuration::TOUCH),
      _overlay(player.world.hud().createOverlay(*this, _touch)) {}

Joystick::~Joystick() { _overlay->removeOverlay(); }

void Joystick::update(double dt) {
    if (_touch) {
        const glm::dvec2 stick = _overlay->stick();
        accX(stick.x, dt);
        setY(stick.y);
    } else {
        readKeys(dt);
    }
    // Must come after the stick or keys were read, since it adjusts the x they produced.
    followCamera();
    if (_pressed[SCORE_KEY]) _overlay->scoreButton();
    for (Skill& skill : _skills) {
        if (skill.lockedMs != 0 && frameClock() >= skill.untilMs) unlock(skill);
    }
}

void Joystick::readKeys(double dt) {
    const InputController& input = *InputController::instance();
    const auto held = [&](Keys keys) {
        return !keysLocked && !_withheld[DIR_KEY] &&
               (input.isKeyHaveDown(keys[0]) || input.isKeyHaveDown(keys[1]));
    };
    if (held(Up)) setY(STICK_MAX_VALUE);
    // If both keys are held, the later call wins: down beats up, and right beats left. When
    // neither vertical key is held, y isn't touched here, and it is clear() that returns it to 0.
    if (held(Down)) setY(-STICK_MAX_VALUE);
    if (held(Left)) accX(STICK_MAX_VALUE, dt);
    if (held(Right)) accX(-STICK_MAX_VALUE, dt);
    // Drops the built-up speed, so the next turn starts slowly again.
    if (!held(Left) && !held(Right)) accX(0, dt);

    // On a slow machine, a tap may begin and end within one frame, and isKeyPressed() alone would miss it.
    const auto tapped = [&](uint32_t code) { return input.isKeyHaveDown(code) && input.isKeyReleased(code); };
    for (const auto& [key, codes] : Buttons) {
        if (keysLocked || _withheld[key]) continue;
        if (std::ranges::any_of(codes,
                                [&](uint32_t code) { return input.isKeyPressed(code) || tapped(code); }))
            press(key);
    }
}

// In the scope, converts the player's dragging into joystick input, which turns the turret and the view.
void Joystick::followCamera() {
    BattleCamera& camera = player.world.cameraController();
    // Yaw gathered outside the scope is discarded, so it can't turn the turret once the scope
    // opens.
    if (!player.scopeMode()) return camera.clearYaw();
    if (!camera.ENABLE_HORIZONTAL_SCROLL) return;
    const auto turn = player.turret.getControlValueFrom(camera.yaw());
    if (!turn) return;
    const double value = turn->control * STICK_MAX_VALUE;
    // Opposite inputs offset each other, while of two inputs in the same direction the stronger
    // one counts. With x at 20, a value of -5 gives 15, 30 gives 30, and 10 leaves 20.
    if (value * _x <= 0) {
        setX(_x + value);
    } else if (std::abs(value) > std::abs(_x)) {
        setX(value);
    }
    // Takes this turn out of the camera's yaw, so that the next tick works with what is left.
    camera.reduceYaw(turn->ang);
}

void Joystick::clear() {
    // _velX survives, since a held key has to keep gaining speed from tick to tick.
    _x = _y = 0;
    for (size_t i = 0; i < _skills.size(); ++i) {
        // The player has pressed a skill's button, but the tank died before the press was sent. So the skill
        // is available again.
        if (_pressed[SKILL_1_KEY + i]) unlock(_skills[i]);
    }
    _pressed.fill(false);
}

bool Joystick::haveInput() const { return _x || _y || std::ranges::count(_pressed, true); }

int32_t Joystick::stickValue(double value, int32_t limit) {
    // Zero and NaN give 0 and don't count as the first use of the stick. Other values are rounded
    // away from zero, so the slightest input has an effect: 0.2 gives 1, and -2.1 gives -3. The
    // limit is applied before the cast, so a huge value can't overflow.
    if (value == 0 || std::isnan(value)) return 0;
    if (!std::exchange(_dirKeyHasPressed, true)) _overlay->prompt(DIR_KEY);
    return static_cast<int32_t>(std::copysign(std::min<double>(std::ceil(std::abs(value)), limit), value));
}

void Joystick::setX(double value) { _x = stickValue(value, TOUCH_MAX_VALUE); }
void Joystick::setY(double value) { _y = stickValue(value, STICK_MAX_VALUE); }

void Joystick::accX(double acc, double dt) {
    // A change of direction, a zero or a NaN drops the old speed. Otherwise it builds up: with
    // `acc` 30 and `dt` 0.1, x is 3 in the first tick, and then 2.7 + 3 = 5.7 is rounded up to 6.
    if (!(acc * _velX > 0)) _velX = 0;
    if (!std::isnan(acc)) _velX += acc * dt;
    setX(_velX);
    // The clamp keeps the speed from changing its sign if `dt` exceeds 1.
    _velX *= std::clamp(1 - dt, 0.0, 1.0);
}

void Joystick::press(int key) {
    if (key >= SKILL_1_KEY) {
        Skill& skill = _skills.at(key - SKILL_1_KEY);
        // A dead tank can't use the skill, and the press would lock it.
        if (!player.isAlive() || !skill.isReady()) return;
        // Locks before the server has answered, so a second press can't be sent meanwhile.
        lock(skill, skill.coolDownMs);
    }
    // Firing prompts only the first time, other keys at each accepted press.
    if (key != FIRE_KEY || !std::exchange(_fireKeyHasPressedBefore, true)) _overlay->prompt(key);
    _pressed.at(key) = true;
    if (!player.world.lesson()) return;
    if (key == SCOPE_KEY) NotifyCenter::instance()->scopeEvent();
    if (key == N2O_KEY) NotifyCenter::instance()->n2oEvent();
}

bool Joystick::takePress(int key) { return std::exchange(_pressed.at(key), false); }

// --- Skills ---

void Joystick::lock(Skill& skill, int64_t ms) {
    // At least 1, because a lockedMs of 0 means that the skill is ready.
    skill.lockedMs = std::max<int64_t>(ms, 1);
    skill.untilMs = frameClock() + skill.lockedMs;
}

void Joystick::unlock(Skill& skill) {
    skill.lockedMs = 0;
    if (!player.world.gameOver()) SoundController::play("cd_ready");
}

void Joystick::fitSkills(const std::vector<XMO_BC_PlayerSkillInfo_skills_skill>& skills) {
    for (const auto& [type, level, number] : skills) {
        const auto row = SkillManager::getSkillDB(type);
        const auto upgrade = SkillManager::getSkillUpgradeDB(type, level);
        if (!row || !upgrade || number < 1 || number > _skills.size()) continue;
        // Replaces the whole slot, including an old lock. Numbers 1 to 3 map to indexes 0 to 2,
        // and skills without table rows are skipped.
        Skill& skill = _skills[number - 1] = {.id = type, .coolDownMs = upgrade->skill_cd};
        row->start_number ? lock(skill, row->start_number) : unlock(skill);
    }
}

uint32_t Joystick::onSkillAnswered(uint32_t number, bool succeeded) {
    if (number < 1 || number > _skills.size() || _skills[number - 1].id == 0) return 0;
    Skill& skill = _skills[number - 1];
    // On success the full cooldown starts again from now, and on failure the skill is ready at
    // once.
    succeeded ? lock(skill, skill.coolDownMs) : unlock(skill);
    return skill.id;
}
