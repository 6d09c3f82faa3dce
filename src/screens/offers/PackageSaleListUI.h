#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;
struct PackageSaleInfo;

// The page of a discounted package: its contents in up to three tiles, and its price.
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
    Deal _deal;  // empty unless the package costs real money
    Ref<UIViewContainer2D> _tiles;
    Ref<UIImage2D> _line;
    Ref<UIText> _content, _badge, _time, _fullPriceTitle, _fullPrice, _price;
};
