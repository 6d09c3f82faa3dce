#pragma once
#include "battle/BattleHud.h"

// The HUD of each battle type.
struct Huds : BattleHuds {
    Huds() { setCurrent(this); }
    void preloadResource() override;
    Ref<BattleHud> hud(GameplayWorld& world, Kind kind) override;
};
