#pragma once
#include "screens/kit/PopUI.h"

class UIButton2D;
class UIScrollBar2D;
class UIText;
struct XMO_Land_War_Legion_Toplist_Total_Reward;
struct XMO_Land_War_Person_Reward;
struct XMO_Land_War_Toplist_Legion_Reward;
struct XMO_Land_War_Toplist_Season_Reward;

// The prizes for the places in the land war's rankings, for one level of land at a time. LandWarRankUI opens
// this dialog and passes the prizes.
class LandWarRankDetailUI : public PopUI {
public:
    static const ScreenLayout Layout;

protected:
    LandWarRankDetailUI(uint32_t type, bool ofLegions);
    virtual void showRewards() = 0;  // called after the list has been emptied

    uint32_t _topListType;
    bool _showsTargets = false;  // shows the targets of points instead of the prizes for places
    Ref<UIScrollBar2D> _list;
    Ref<UIText> _tip;

private:
    void onBuilt() override;
    void showList();
    void onSwitchButtonClicked(UIButton2D& arrow);
    void onPersionButtonClicked(UIButton2D& tab);

    const bool _ofLegions;
    Ref<UIView> _tabs, _switch;
};

class LandWarRankDetailPersonUI : public LandWarRankDetailUI {
public:
    LandWarRankDetailPersonUI(uint32_t type, std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>> rewards,
                              std::vector<Ref<XMO_Land_War_Person_Reward>> targets);

private:
    void showRewards() override;
    void initRankingView();

    std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>> _rewards;
    std::vector<Ref<XMO_Land_War_Person_Reward>> _targets;
};

class LandWarRankDetailLegionUI : public LandWarRankDetailUI {
public:
    LandWarRankDetailLegionUI(uint32_t type, std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>> rewards,
                              const std::vector<Ref<XMO_Land_War_Legion_Toplist_Total_Reward>>& total);

private:
    void showRewards() override;
    void showTotal();

    std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>> _rewards;
    const Ref<XMO_Land_War_Legion_Toplist_Total_Reward> _total;  // may be null
};
