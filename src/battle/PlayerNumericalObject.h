#pragma once
#include "field/TankNumbers.h"

namespace battle {
class Player;
}

// A tank's numbers as the client shows them, with the mines and boosts that it carries.
class PlayerNumericalObject : public TankNumbers {
public:
    PlayerNumericalObject(battle::Player& player, int32_t id, const TankInfo& tank, bool isOwner)
        : TankNumbers(id, tank, isOwner), _player(player) {}

    void update();  // of a living tank, in each of its steps

    // Both throw for an unknown type.
    void applyItem(uint32_t type, int32_t count);
    void unapplyItem(uint32_t type, int32_t count);
    int32_t mineCnt() const { return _haveMineCnt; }
    int32_t N2OCnt() const { return _haveN2OCnt; }
    bool haveMine() const { return _haveMineCnt > 0; }
    bool haveN2O() const { return _haveN2OCnt > 0; }

private:
    int32_t remoteFrame() const override;
    void onHealthChanged(double unclamped) override;
    void onHeatChanged() override;
    void onEffectStarted(const Start& effect) override;
    void onEffectEnded(EFFECT_TYPE type, int32_t fromID) override;

    void showRepairTarget(double hitPoints);
    void showTip(const char* key, const char* colour);

    battle::Player& _player;
    int32_t _haveMineCnt = 0, _haveN2OCnt = 0;
};
