#pragma once
#include "data/LegionCodes.h"
#include "screens/kit/PopUI.h"

class UIButton2D;
class UIScrollBar2D;
struct XMO_Army_Info;

// A legion's record in the land war: its lands, its medals and its members' points. This is the second tab of
// a legion's dialog. The first is LegionInfoUI, and opening one closes the other.
class LandWarRankArmyInfoPopUI : public PopUI {
public:
    // `lands` selects the lands whose points are shown for the members.
    LandWarRankArmyInfoPopUI(Ref<XMO_Army_Info> legion, LAND_WAR_TOPLIST_TYPE lands,
                             LEGION_INFO_TYPE otherTab);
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

    const LAND_WAR_TOPLIST_TYPE _lands;
    const LEGION_INFO_TYPE _otherTab;
    const Ref<XMO_Army_Info> _legion;
    Ref<UIView> _board;
    Ref<UIScrollBar2D> _list;
};
