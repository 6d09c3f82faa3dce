/*
 * Makes up a page of the sale window in one of two ways: at once from up to three cards, or from a
 * remote page that replaces the loading indicator when its layout has arrived. A press on a card
 * buys its deal or, if it has none, closes the window and follows the sale's link.
 */
#include "screens/offers/SaleListUI.h"

#include <numbers>

#include "data/OfferInfo.h"
#include "game/offers/Links.h"
#include "game/store/IAPManager.h"
#include "screens/kit/Kit.h"
#include "screens/offers/SaleBigList.h"
#include "screens/offers/SaleCard.h"
#include "screens/offers/SaleUI.h"

static const ScreenLayout Vacancy{LayoutName{"sale_list_item"}.row("vacancy"), {}};

const ScreenLayout SaleListUI::Layout{
    LayoutName{"sale_list_item"},
    {{"download", &SaleListUI::_download}, {"onShowButtonClick", &SaleListUI::onShowButtonClick}}};

SaleListUI::SaleListUI(SaleUI& window, std::span<const Ref<SaleInfo>> cards) : _saleUIView(&window) {
    Layout.build(*this);
    // Places without a sale get a vacancy, so the page has three items in either case. They stand
    // at x = 7, 274 and 541.
    for (size_t place = 0; place < CardsAPage; ++place) {
        Ref<UIViewContainer2D> card;
        if (place < cards.size()) {
            card = make<SaleCard>(cards[place]);
            card->setName("sale_button" + std::to_string(place + 1));
        } else {
            card = Vacancy.make();
        }
        addChild(card);
        card->setAlignPointPosition({7 + 267 * double(place), 3});
    }
}

SaleListUI::SaleListUI(SaleUI& window, Ref<SaleInfo> sale, Ref<ActiveInfo> active) : _saleUIView(&window) {
    Layout.build(*this);
    _download->setVisible(true);
    _saleBigList = make<SaleBigList>(window, std::move(sale), std::move(active));
    // The callback can come from within fetch, so _download and _saleBigList must be set by now.
    _saleBigList->fetch({this, &SaleListUI::showRemotePage});
}

void SaleListUI::showRemotePage() {
    _download->setVisible(false);
    _saleBigList->rectContribute = false;
    addChild(_saleBigList);
}

void SaleListUI::update(double dt) {
    UIViewContainer2D::update(dt);
    if (_download->visible()) _download->group2D()->rotation += 0.1 * 180 / std::numbers::pi;
}

void SaleListUI::onShowButtonClick(SaleCard& card) {
    if (card.deal()) return IAPManager::instance()->buyMerchandise(card.deal());
    // Closing the window may release the card, so the sale is held here for the link.
    const Ref<SaleInfo> sale = card.sale;
    _saleUIView->closeUI();
    Links::onSalesPromotionGot(*sale);
}

void SaleListUI::dispose() {
    // Until showRemotePage adds it, the remote page has no parent, and the base class wouldn't
    // dispose of it.
    if (_saleBigList && !_saleBigList->parent()) _saleBigList->dispose();
    UIViewContainer2D::dispose();
}
