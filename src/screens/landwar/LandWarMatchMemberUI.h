#pragma once
#include "data/LandWarInfo.h"
#include "screens/kit/PopUI.h"

// The legion's players who fight for a land or defend it. Vacant places have a row, too.
class LandWarMatchMemberUI : public PopUI, public SingleView<LandWarMatchMemberUI> {
public:
    LandWarMatchMemberUI(const std::vector<LandWarBattleDetailInfo>& players, const LandWarBattleInfo& land);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const std::vector<LandWarBattleDetailInfo> _players;
    const LandWarBattleInfo _land;
};
