#pragma once
#include <deque>

#include "data/SkillCodes.h"
#include "world/PoolSlot.h"

class PlayerDisplayObject;
namespace battle {
class Player;
}

// What skills show on one tank. The server begins and ends each; a death ends none.
class TankSkillEffects {
public:
    TankSkillEffects(battle::Player& player, PlayerDisplayObject& show) : _player(player), _show(show) {}

    void applySkillSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type);
    void unapplySkillSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE type);
    void showExplosionSeedRange(bool shown);
    void update();  // after the tank and the camera are placed

    bool specEff_electromagnetic() const { return _isShielded; }
    bool specEff_radar_jamming_receiver() const { return _isJammed; }

private:
    void setJammed(bool jammed);
    void setRepairing(bool repairing);
    void placeShield(double scale);
    void placeReceiver();

    battle::Player& _player;
    PlayerDisplayObject& _show;
    PoolSlot _fire, _hunterMark, _shield, _halo{_shield.transform}, _receiver, _range;
    std::deque<PoolSlot> _bomberMarks;  // the oldest first
    Ref<Transform3D> _pulse;            // the latest follows the tank
    bool _isShielded = false, _isJammed = false;
};
