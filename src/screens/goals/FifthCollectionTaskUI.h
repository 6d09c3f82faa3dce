#pragma once
#include "ui/core/UISprite.h"
#include "ui/core/WaitingHold.h"

class FifthTaskRewardListUI;
class UIButton2D;
class UIScrollBar2D;
class UIText;

// The event's first tab: the points collected, the rewards along the way, and what can be bought.
class FifthCollectionTaskUI : public UISprite {
public:
    FifthCollectionTaskUI();
    static const ScreenLayout Layout;
    void update(double dt) override;

private:
    void onQuestsArrived();
    void showQuests();
    void showTitle();
    void refreshPickUp();
    void showBoxShop();
    void showLastOffer();
    void onBuyButtonClicked();
    void onHelpButtonClicked();

    WaitingHold _waiting;
    std::vector<Ref<FifthTaskRewardListUI>> _rows;
    Ref<UIScrollBar2D> _list;
    Ref<UIView> _page, _boxShop, _lastOffer;
    Ref<UIText> _collected, _stageTime, _resetTime, _offerTime;
    Ref<UIButton2D> _buy;
};
