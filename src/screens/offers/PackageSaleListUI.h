#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;
struct PackageSaleInfo;

// A package at a discount: what it holds in up to three tiles, and beside them its price.
class PackageSaleListUI : public UIViewContainer2D {
public:
    explicit PackageSaleListUI(Ref<PackageSaleInfo> sale);
    static const ScreenLayout Layout;
    void refresh() override;

private:
    void setSaleDefault();
    void showPrices();
    void showTiles();
    void onBuyButtonClick();

    const Ref<PackageSaleInfo> _sale;
    Deal _deal;  // where it is paid for with money
    Ref<UIViewContainer2D> _tiles;
    Ref<UIImage2D> _line;
    Ref<UIText> _content, _badge, _time, _fullPriceTitle, _fullPrice, _price;
};
