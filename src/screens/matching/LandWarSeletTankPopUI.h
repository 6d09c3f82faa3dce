#pragma once
#include "screens/kit/PopUI.h"

// The dialog in which the player chooses the tank for a land's team. If `team_id` is 0, a new team is
// created.
class LandWarSeletTankPopUI : public PopUI, public SingleView<LandWarSeletTankPopUI> {
public:
    LandWarSeletTankPopUI(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
    static const ScreenLayout Layout;

    uint32_t tank_model_id;  // the chosen tank, or the current one if none can be chosen

private:
    void onBuilt() override;
    void onConfimButtonClicked();
    void join();

    const uint32_t _battle_type, _land_id, _team_id;
};
