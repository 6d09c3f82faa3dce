#include "screens/store/MarketBuyVoucherUI.h"

#include "analytics/AnalyticsManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameManager.h"
#include "game/store/IAPManager.h"
#include "screens/kit/Kit.h"
#include "screens/store/PackCard.h"

const ScreenLayout MarketBuyVoucherUI::Layout{
    XMLResources::MARKET_BUY_VOUCHER,
    {{"list", &MarketBuyVoucherUI::_list},
     {"title", &MarketBuyVoucherUI::_title},
     {"detail", &MarketBuyVoucherUI::_detail},
     {"onCloseButtonClicked", &MarketBuyVoucherUI::closeUI},
     {"onDetailButtonClicked", &MarketBuyVoucherUI::onDetailButtonClicked},
     {"onStoreButtonClicked", &MarketBuyVoucherUI::onShowButtonClick}}};

MarketBuyVoucherUI::MarketBuyVoucherUI() { Layout.load(*this); }

void MarketBuyVoucherUI::onBuilt() {
    constexpr double Gap = 10;
    _cards = PackCard::allOf(MERCHANDISE_TYPE::VOUCHER_TYPE);
    for (const auto& card : _cards) _list->appendList(card, Gap);
    _list->scrollable = _list->content()->width() > _list->width();
    _detail->setAlignPointX(_title->x() + _title->getAdaptX(_title->textWidth() + Gap));
    setButtonState(hub().onIAPing);
    SaleManager::instance()->signalSalesReceived.add(this, [this] {
        for (const auto& card : _cards) card->setButtonInfo();
    });
}

void MarketBuyVoucherUI::update(double dt) {
    PopUI::update(dt);
    setButtonState(hub().onIAPing);
}

void MarketBuyVoucherUI::setButtonState(bool disabled) {
    for (const auto& card : _cards) card->setBlocked(disabled);
}

void MarketBuyVoucherUI::onShowButtonClick(PackCard& card) {
    IAPManager::instance()->buyMerchandise(*card.merchandise);
    AnalyticsManager::sendClick(ClientType::SUBHOME_PAY, ClientStoreCurrencyType::VOUCHER);
}

void MarketBuyVoucherUI::onDetailButtonClicked() { lobby().enterMarketBoxConvertUI(nullptr); }
