#pragma once
#include "screens/kit/PopUI.h"

class PackCard;
class UIScrollBar2D;
class UIText;

// Sells the market's vouchers for real money.
class MarketBuyVoucherUI : public PopUI, public SingleView<MarketBuyVoucherUI> {
public:
    MarketBuyVoucherUI();
    static const ScreenLayout Layout;
    void update(double dt) override;

private:
    void onBuilt() override;
    void setButtonState(bool disabled);
    void onShowButtonClick(PackCard& card);
    void onDetailButtonClicked();

    std::vector<Ref<PackCard>> _cards;
    Ref<UIScrollBar2D> _list;
    Ref<UIText> _title;
    Ref<UIView> _detail;
};
