#pragma once
#include "screens/kit/PopUI.h"

// The levels of one of the legion's medals, with their targets and bonuses.
class LegionVictoryAndTerritory : public PopUI {
public:
    explicit LegionVictoryAndTerritory(uint32_t type);  // a LEGION_MEDAL_TYPE
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    std::string description() const;

    const uint32_t type;
};

// Explains how lands are auctioned.
class LegionAuctionUI : public PopUI {
public:
    LegionAuctionUI();
    static const ScreenLayout Layout;
};
