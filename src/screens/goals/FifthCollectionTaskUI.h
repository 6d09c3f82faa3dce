#pragma once
#include "ui/core/UISprite.h"
#include "ui/core/WaitingHold.h"

class UIButton2D;
class UIScrollBar2D;
class UIText;
struct XMO_Pickup_Active_Quest_Info;

// The collection event's first tab: the collected points, the rewards for them, and what can be bought.
class FifthCollectionTaskUI : public UISprite {
public:
    FifthCollectionTaskUI();
    static const ScreenLayout Layout;
    void refresh() override;

private:
    void showTitle();
    void showQuests();
    void showBoxShop();
    void showLastOffer();
    void onBuyButtonClicked();

    WaitingHold _waiting;
    std::vector<Ref<XMO_Pickup_Active_Quest_Info>> _quests;  // the quests that the rows show
    // Whether some rewards were unclaimed when the rows were built.
    bool _offersRest = false;
    Ref<UIScrollBar2D> _list;
    Ref<UIView> _page, _boxShop, _lastOffer;
    Ref<UIText> _collected, _stageTime, _resetTime, _offerTime;
    Ref<UIButton2D> _buy;
};
