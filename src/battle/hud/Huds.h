#pragma once
#include "battle/BattleHud.h"

// Creates the HUD for each battle type.
struct Huds : BattleHudFactory {
    Huds() { setCurrent(this); }
    void preloadResource() override;
    Ref<BattleHud> hud(GameplayWorld& world, Kind kind) override;
};
