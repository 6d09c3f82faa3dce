#pragma once
#include "battle/BattleHud.h"

// Creates the HUD for each battle type.
struct Huds : BattleHuds {
    Huds() { setCurrent(this); }
    void preloadResource() override;
    Ref<BattleHud> hud(GameplayWorld& world, Kind kind) override;
};
