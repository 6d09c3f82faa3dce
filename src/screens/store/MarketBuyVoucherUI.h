/*
 * Declares the dialog that fills _list with voucher packs once it is built and passes a clicked
 * card's deal on to be bought.
 */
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

private:
    void onBuilt() override;
    void onShowButtonClick(PackCard& card);

    Ref<UIScrollBar2D> _list;
    Ref<UIText> _title;
    Ref<UIView> _detail;
};
