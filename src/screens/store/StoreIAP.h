#pragma once
#include "data/StoreCodes.h"
#include "screens/store/StoreContent.h"

class PackCard;
class UIText;

// The tabs that sell diamonds, fund, elite experience and elite time for real money.
class StoreIAP : public StoreContent {
public:
    explicit StoreIAP(MERCHANDISE_TYPE type);
    static const ScreenLayout Layout;

    bool isOutdated() const override;
    bool isBusy() const override;
    void refresh() override;

private:
    void onStoreButtonClicked(PackCard& card);

    const MERCHANDISE_TYPE _type;
    std::vector<Ref<PackCard>> _cards;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _tips;
    Ref<UIView> _mark;  // covers the tab during a purchase
};
