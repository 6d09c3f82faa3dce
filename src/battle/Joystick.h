#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/base/Ref.h"

struct BattleOverlay;
struct XMO_BC_PlayerSkillInfo_skills_skill;
namespace battle {
class Player;
}

// The player's input for one tick. It is filled from the keys, or from the stick and buttons on screen, read
// by the tank, and cleared after the tick.
class Joystick {
public:
    static constexpr int DIR_KEY = 1, FIRE_KEY = 2, MINE_KEY = 3, N2O_KEY = 4, SCOPE_KEY = 5, SCORE_KEY = 6,
                         SKILL_1_KEY = 7, SKILL_2_KEY = 8, SKILL_3_KEY = 9;
    static constexpr int32_t STICK_MAX_VALUE = 30, TOUCH_MAX_VALUE = 2000;

    explicit Joystick(battle::Player& player);  // also creates the overlay for this device
    ~Joystick();

    battle::Player& player;
    BattleOverlay& overlay() const { return *_overlay; }

    void update(double dt);
    void clear();
    bool haveInput() const;

    // Positive x turns the turret left. Positive y drives in the gun's direction: backwards if the turret
    // faces the back of the hull.
    int32_t x() const { return _x; }
    int32_t y() const { return _y; }
    void setX(double value);
    void setY(double value);
    void accX(double acc, double dt);  // called in each tick; x gradually approaches `acc`
    void clearAccState() { _velX = 0; }

    // `key` is FIRE_KEY to SKILL_3_KEY. In a lesson, the tutorial is notified when the player uses the scope
    // or a boost.
    void press(int key);
    bool isPressed(int key) const { return _pressed.at(key); }
    // Returns whether the key was pressed, and clears the press. So only one command contains it, even if a
    // tick simulates two steps.
    bool takePress(int key);

    // A lesson can withhold controls, which then have neither a key nor a button on screen.
    void setKeyWithheld(int key, bool withheld) { _withheld.at(key) = withheld; }
    bool isKeyWithheld(int key) const { return _withheld.at(key); }
    bool keysLocked = false;

    struct Skill {
        uint32_t id = 0;         // 0 if the button has no skill
        int64_t coolDownMs = 0;  // time for which the skill is locked after each use
        int64_t lockedMs = 0, untilMs = 0;
        bool isReady() const { return id != 0 && lockedMs == 0; }
    };
    const std::array<Skill, 3>& skills() const { return _skills; }
    void fitSkills(const std::vector<XMO_BC_PlayerSkillInfo_skills_skill>& skills);
    uint32_t onSkillAnswered(uint32_t number, bool succeeded);  // `number` is 1 to 3; returns the skill or 0

private:
    void readKeys(double dt);
    void followCamera();
    int32_t stickValue(double value, int32_t limit);

    static void lock(Skill& skill, int64_t ms);
    void unlock(Skill& skill);

    double _velX = 0;
    int32_t _x = 0, _y = 0;
    std::array<bool, SKILL_3_KEY + 1> _pressed{}, _withheld{};
    std::array<Skill, 3> _skills;
    bool _dirKeyHasPressed = false, _fireKeyHasPressedBefore = false;
    const bool _touch;
    Ref<BattleOverlay> _overlay;
};
