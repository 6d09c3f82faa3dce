#pragma once
#include <deque>

#include "data/SkillCodes.h"
#include "world/PoolSlot.h"

class PlayerDisplayObject;
namespace battle {
class Player;
}

// Visible effects of skills on one tank. They don't end when the tank is destroyed, but when the server ends
// them or their animation is over.
class TankSkillEffects {
public:
    TankSkillEffects(battle::Player& player, PlayerDisplayObject& show) : _player(player), _show(show) {}

    void apply(SKILL_SPECIAL_EFFECT_TYPE type, bool starts);
    void update();  // called after the tank and the camera are placed

private:
    struct EffectStyle;
    static const EffectStyle EffectStyles[];
    void setJammed(bool jammed);
    void placeShield(double scale);
    void placeReceiver();

    battle::Player& _player;
    PlayerDisplayObject& _show;
    PoolSlot _fire, _hunterMark, _shield, _halo{_shield.transform}, _receiver, _range;
    std::deque<PoolSlot> _bomberMarks;  // oldest first
    Ref<Transform3D> _pulse;            // the latest jamming pulse, which follows the tank
    bool _isJammed = false;
};
