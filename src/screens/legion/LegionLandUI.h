#pragma once
#include "ui/core/UISprite.h"

class UIScrollBar2D;
struct ArmyInfo;

// The player's legion in the land war: its battles, funds, medals and lands. They are not updated while the
// tab is open.
class LegionLandUI : public UISprite {
public:
    LegionLandUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void fill();
    void showSummary(const ArmyInfo& legion);
    void showFunds(const ArmyInfo& legion);
    void showMedals();
    void showLands(const ArmyInfo& legion);
    void showAutoAuction();

    void onAutoAuctionClicked();

    Ref<UIScrollBar2D> _scrollbar;
};
