#pragma once
#include "screens/kit/PopUI.h"

// The choice of the tank that the player takes into a team for a land. Team 0 is a new one.
class LandWarSeletTankPopUI : public PopUI, public SingleView<LandWarSeletTankPopUI> {
public:
    LandWarSeletTankPopUI(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
    static const ScreenLayout Layout;

    uint32_t tank_model_id;  // the chosen one; the tank in use while there is no choice

private:
    void onBuilt() override;
    void onConfimButtonClicked();
    void join();

    const uint32_t _battle_type, _land_id, _team_id;
};
