#pragma once
#include "screens/store/StoreContent.h"

class FuelPackageCard;

// The store's special tab: the day's tech parts, and the fuel packages that can still be bought.
class SpecialUI : public StoreContent {
public:
    SpecialUI();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuyTechPartButtonClicked();
    void onStoreButtonClicked(FuelPackageCard& card);

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIView> _empty;
    bool _hasTechPart;
    std::vector<Ref<FuelPackageCard>> _packages;
};
