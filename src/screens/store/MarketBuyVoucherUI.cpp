/*
 * Lists the voucher packs as cards and starts a purchase when the store button of one is clicked.
 * The detail button opens the dialog that explains what vouchers are worth.
 */
#include "screens/store/MarketBuyVoucherUI.h"

#include "analytics/AnalyticsManager.h"
#include "game/store/IAPManager.h"
#include "lobby/DialogOpeners.h"
#include "screens/kit/Kit.h"
#include "screens/store/PackCard.h"

const ScreenLayout MarketBuyVoucherUI::Layout{
    LayoutName{"market_buy_voucher"},
    {{"list", &MarketBuyVoucherUI::_list},
     {"title", &MarketBuyVoucherUI::_title},
     {"detail", &MarketBuyVoucherUI::_detail},
     {"onCloseButtonClicked", &MarketBuyVoucherUI::closeUI},
     {"onDetailButtonClicked", [] { enterMarketBoxConvertUI(nullptr); }},
     {"onStoreButtonClicked", &MarketBuyVoucherUI::onShowButtonClick}}};

MarketBuyVoucherUI::MarketBuyVoucherUI() { Layout.load(*this); }

void MarketBuyVoucherUI::onBuilt() {
    constexpr double Gap = 10;
    for (const auto& card : PackCard::allOf(MERCHANDISE_TYPE::VOUCHER_TYPE)) _list->appendList(card, Gap);
    // Needs the cards in place, as they make up the content's width; cards that all fit don't
    // scroll.
    _list->scrollable = _list->content()->width() > _list->width();
    // Follows the width of the title's text, which depends on the language.
    _detail->setAlignPointX(_title->x() + _title->getAdaptX(_title->textWidth() + Gap));
}

void MarketBuyVoucherUI::onShowButtonClick(PackCard& card) {
    IAPManager::instance()->buyMerchandise(card.deal());
    // Counts the click, whether or not the purchase goes through.
    AnalyticsManager::sendClick(ClientType::SUBHOME_PAY, ClientStoreCurrencyType::VOUCHER);
}
