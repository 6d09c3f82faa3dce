#pragma once
#include "field/TankNumbers.h"

namespace battle {
class Player;
}

// Adds to TankNumbers the mines and boosts that the tank carries, and shows changes to the player.
class PlayerNumericalObject : public TankNumbers {
public:
    PlayerNumericalObject(battle::Player& player, int32_t id, const TankInfo& tank, bool isOwner)
        : TankNumbers(id, tank, isOwner), _player(player), _loaded(tankAmmo()) {}

    void update();  // called in each step of a living tank

    // Both throw for an unknown type.
    void applyItem(uint32_t type, int32_t count);
    void unapplyItem(uint32_t type, int32_t count);
    double repairTarget = 0;  // hit points after the current repair, as the repair bar shows them
    int32_t mineCnt() const { return _haveMineCnt; }
    int32_t N2OCnt() const { return _haveN2OCnt; }
    bool haveMine() const { return _haveMineCnt > 0; }
    bool haveN2O() const { return _haveN2OCnt > 0; }

private:
    int32_t remoteFrame() const override;
    void onHealthChanged() override;
    void onEffectStarted(const Start& effect) override;
    void onEffectEnded(EFFECT_TYPE type) override;

    void showTip(const char* key, const char* colour);

    battle::Player& _player;
    uint32_t _loaded;  // shells in the magazine at the end of the last step
    int32_t _haveMineCnt = 0, _haveN2OCnt = 0;
};
