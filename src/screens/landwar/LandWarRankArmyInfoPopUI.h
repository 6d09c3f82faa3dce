#pragma once
#include "screens/kit/PopUI.h"

class UIButton2D;
class UIScrollBar2D;
struct XMO_Army_Info;

// How a legion stands in the land war: its lands, its medals and its members' points. It is
// the second tab of a legion's dialog; LegionInfoUI is the first, and each closes the other.
class LandWarRankArmyInfoPopUI : public PopUI {
public:
    // The members' points are those of a LAND_WAR_TOPLIST_TYPE. The other tab gets `toplist_type` as its
    // mode.
    LandWarRankArmyInfoPopUI(Ref<XMO_Army_Info> legion, uint32_t land_type, uint32_t toplist_type);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void showTitle();
    void showLands();
    void showMembers();
    void onLegionButtonClicked();
    void onLandButtonClicked() {}
    void onLegionHistoryClicked();
    void onJoinClicked();
    void onMemberClicked(UIButton2D& row);

    const uint32_t _land_type, _toplist_type;
    const Ref<XMO_Army_Info> _legion;
    Ref<UIView> _board;
    Ref<UIScrollBar2D> _list;
};
