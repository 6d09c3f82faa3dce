/*
 * Shows the packs of one merchandise type and starts their purchase. The cards are made once, in
 * the constructor; isOutdated() compares them with a fresh PackCard::onSale(), and isBusy() holds
 * back a replacement while a card is pressed.
 */
#include "screens/store/StoreIAP.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/Log.h"
#include "data/rows/StoreRows.h"
#include "game/matching/BattleManager.h"
#include "game/player/Purchases.h"
#include "game/store/IAPManager.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PackKind.h"
#include "screens/store/PackCard.h"
#include "ui/core/UIWindow.h"

const ScreenLayout StoreIAP::Layout{LayoutName{"store_diamond_fund"},
                                    {{"scrollbar", &StoreIAP::_scrollbar},
                                     {"tips", &StoreIAP::_tips},
                                     {"mark", &StoreIAP::_mark},
                                     {"onStoreButtonClicked", &StoreIAP::onStoreButtonClicked}}};

StoreIAP::StoreIAP(MERCHANDISE_TYPE type) : _type(type), _cards(PackCard::allOf(type)) {
    constexpr double AboveHomeBar = 10;
    Layout.build(*this);
    fillCardList(*_scrollbar, {_cards.begin(), _cards.end()});
    _tips->show(LTString(PackKind::of(type)->tips));
    if (uiWindow().isIPHONEX()) _tips->setAlignPointY(_tips->getAdaptY(AboveHomeBar));
}

// The rows can be equal although a sale has begun or ended. That needs another card layout, so
// fitsSale() is checked too.
bool StoreIAP::isOutdated() const {
    return !std::ranges::equal(PackCard::onSale(_type), _cards, {}, &PackCard::Pack::merchandise,
                               &PackCard::merchandise) ||
           !std::ranges::all_of(_cards, &PackCard::fitsSale);
}

bool StoreIAP::isBusy() const { return std::ranges::any_of(_cards, &PackCard::isPressed); }

void StoreIAP::refresh() { _mark->setVisible(purchases().onIAPing); }

// Goes no further if the team check returns true or a purchase is running. The callback repeats
// the whole method, including the log event. deal() gives the terms copied at the card's last
// refresh, which are the ones it shows.
void StoreIAP::onStoreButtonClicked(PackCard& card) {
    Log::dispatchOnStoreMerchandiseClickEvent(card.merchandise->merchandise_code);
    const Callback<> again{&card, [this, &card] { onStoreButtonClicked(card); }};
    if (battles().checkInTeamAndOnMatch(again) || purchases().onIAPing) return;
    AnalyticsManager::sendClick(ClientType::SUBHOME_PAY, PackKind::of(_type)->clickLabel);
    IAPManager::instance()->buyMerchandise(card.deal());
}
