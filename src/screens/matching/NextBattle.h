#pragma once
#include "screens/kit/GamePlayLoadingUI.h"

// Tells the loading screen about the battle that BattleManager is entering.
struct NextBattle : BattleAhead {
    NextBattle() { setCurrent(this); }
    std::optional<uint32_t> battle_type() const override;
    Ref<UIView> takeVS() override;
};
