#pragma once
#include "screens/kit/Scroll2DUI.h"

class UIButton2D;
struct XMO_PickUp_Active_Toplist;
struct XMO_PickUp_Active_Toplist_Reward;

// The collection event's ranking: three players on a podium and, while the event runs, the others below them.
class PickUpRankUI : public Scroll2DUI {
public:
    PickUpRankUI();
    static const ScreenLayout Layout;

private:
    void initView(const Ref<XMO_PickUp_Active_Toplist>& list);
    void showTip(const char* key);
    void addPodium(UIViewContainer2D& parent);
    void setMyListShow();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onSelect(UIButton2D& player);

    Ref<XMO_PickUp_Active_Toplist> _topList;
    Ref<UIView> _ownLine;
};

// Lists the collection event's final rewards for each range of places in the ranking.
class FifthRankingsRawardUI : public UISprite {
public:
    FifthRankingsRawardUI();
    static const ScreenLayout Layout;

private:
    void setRewardList(const Ref<XMO_PickUp_Active_Toplist_Reward>& table);

    Ref<UIScrollBar2D> _list;
};
