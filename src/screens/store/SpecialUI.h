#pragma once
#include "screens/store/StoreContent.h"

class FuelPackageCard;
class TechPartCard;

// The store's special tab: the day's tech parts, and the fuel packages that can still be bought.
class SpecialUI : public StoreContent {
public:
    SpecialUI();
    static const ScreenLayout Layout;
    void setAllButtonsInfo() override;

private:
    void onBuyTechPartButtonClicked();
    void onStoreButtonClicked(FuelPackageCard& card);

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIView> _empty;
    Ref<TechPartCard> _techPart;  // null when there was no offer as the tab was built
    std::vector<Ref<FuelPackageCard>> _packages;
};
