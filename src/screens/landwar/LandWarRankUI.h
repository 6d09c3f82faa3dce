#pragma once
#include "screens/kit/Scroll2DUI.h"
#include "screens/kit/StandingsWatch.h"

class UIButton2D;
struct XMO_Land_War_Legion_Toplist;
struct XMO_Land_War_Person_Toplist;

// One ranking of the land war's season, shown within LandWarUI: of the players or of the legions, for one
// level of land. Choosing another ranking fetches it and creates a new view.
class LandWarRankUI : public Scroll2DUI {
public:
    // The arguments are a LAND_WAR_RANK_UI_MODE and a LAND_WAR_TOPLIST_TYPE.
    static void open(uint32_t mode, uint32_t top_list_type);

    LandWarRankUI(uint32_t type, Ref<XMO_Land_War_Person_Toplist> players,
                  Ref<XMO_Land_War_Legion_Toplist> legions);  // either `players` or `legions` is null
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    void initView();
    void setPersonPannel();
    void setNextTarget();
    void setLegionPannel();
    void setRequirement(const char* key, uint32_t battles, uint32_t neededBattles, uint32_t points,
                        int64_t neededPoints);
    void showRows(size_t count, const char* tipIfNone);
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onSwitchButtonClicked(UIButton2D& arrow);
    void onPersionButtonClicked(UIButton2D& tab);
    void onHelpButtonClicked();
    void enter(bool ofLegions, uint32_t type);

    const uint32_t _topListType;
    StandingsWatch _standings;
    const Ref<XMO_Land_War_Person_Toplist> _xmoPersonData;
    const Ref<XMO_Land_War_Legion_Toplist> _xmoLegionData;
    Ref<UIView> _tabs, _switch;
    Ref<UIViewContainer2D> _pinned;
};
