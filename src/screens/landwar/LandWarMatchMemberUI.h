#pragma once
#include "data/LandWarInfo.h"
#include "screens/kit/PopUI.h"

// Who of the legion fights for a land, or guards it: a row for each place, taken or not.
class LandWarMatchMemberUI : public PopUI, public SingleView<LandWarMatchMemberUI> {
public:
    LandWarMatchMemberUI(const std::vector<LandWarBattleDetailInfo>& players, const LandWarBattleInfo& land);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const std::vector<LandWarBattleDetailInfo> _players;
    const LandWarBattleInfo _land;
};
