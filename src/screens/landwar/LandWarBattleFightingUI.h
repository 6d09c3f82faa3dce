#pragma once
#include "screens/kit/PopUI.h"

struct XMO_Land_War_Knockout_Near_List;

// The ranking of the legions in the knockout for a land. It stays invisible until the game server has
// replied.
class LandWarBattleFightingUI : public PopUI, public SingleView<LandWarBattleFightingUI> {
public:
    explicit LandWarBattleFightingUI(uint32_t land_id);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void showPanel(bool visible);
    void showRanking(const XMO_Land_War_Knockout_Near_List& ranking);

    const uint32_t _land_id;
};
