/*
 * Scrolls a row of cards past the middle of the strip and reports the card that stops there.
 * update() moves the scroller, places the cards from its position and, once the strip is at rest,
 * stores the middle card in _chosen and calls onChosen through notifyChosen(). A tap goes from
 * StripCard to onTap(), which scrolls or, for the resting chosen card, notifies again. The index
 * of a card in _cards is also its serialNO and its page in the scroller. The other functions show
 * sale badges and shift a page's views on phones with a notch.
 */
#include "screens/kit/CardStrip.h"

#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "game/garage/GarageManager.h"
#include "net/messages/OfferMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PackKind.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {
const ViewType<CardStrip> cardstrip2d{"cardstrip2d"};
}

// --- A card ---

void StripCard::showMark(Mark mark) {
    // Sets both marks at every call, so Mark::NONE hides them and a card never shows two.
    find("update/up_image")->setVisible(mark == Mark::AFFORDABLE);
    find("update/update_prompt")->setVisible(mark == Mark::READY);
}

void StripCard::showSale(const SaleInfo* sale) { showSaleBadge(*find("sale"), sale); }

std::string discountText(const SaleInfo& sale) {
    const uint32_t type = sale.info->sales_type;
    const char* key = type == SALE_TYPE::COMPOSE_PATTERN_DIAMOND ? "OPERATION_AFTERGLOW_DISCOUNT1"
                      : type == SALE_TYPE::COMPOSE_PATTERN_PICEC ? "OPERATION_AFTERGLOW_DISCOUNT2"
                                                                 : "SALES_SALE";
    return GarageManager::getDiscountString(sale.info->discount, key);
}

void showSaleBadge(UIView& badge, const SaleInfo* sale) {
    badge.setVisible(sale);
    if (!sale) return;
    // Line breaks become spaces, since the plate is fitted to the width of the text.
    const std::string discount = replaceAll(replaceAll(discountText(*sale), "\n", " "), "\r", " ");
    UIText& text = *badge.find<UIText>("sale_text");
    text.setOutline(Glow{0x500204, 1, 2, 2, 16});
    showSaleLabel(text, discount, *sale);
    const auto plate = badge.find<UIImage2D>("plate");
    // The plate is 8 units wider than the text, so the width is read after showSaleLabel() has
    // received the text.
    plate->setXmlWidth(text.textWidth() + 8);
    plate->setAlignPointX(0);
}

// The cast throws if the parent isn't a CardStrip, so a card must be a direct child of its strip.
void StripCard::touchEnded() { dynamic_cast<CardStrip&>(*parent()).onTap(serialNO); }

// --- The strip ---

CardStrip::CardStrip() : Scrollable(this) {
    _scroller.snapToPages = true;
    _scroller.setVerticalScrollPolicy(Scroller::SCROLL_POLICY_OFF);
}

double CardStrip::interval() const { return width() / (uiWindow().isWideScreenLayout() ? 5 : 4); }

void CardStrip::addCard(const Ref<StripCard>& card) {
    card->serialNO = static_cast<uint32_t>(_cards.size());
    card->rectContribute = false;
    addChild(card);
    _cards.push_back(card);
    fitCards();
    const auto count = static_cast<int32_t>(_cards.size());
    _scroller.init(Box{0, 0, interval(), 0}, Box{0, 0, interval() * count, 0}, count);
    setToPage(_chosen);
}

// Scales the cards down if the visible ones don't fit side by side.
void CardStrip::fit(StripCard& card) const {
    constexpr double CardWidth = 220, CardHeight = 120, Gap = 20;
    // An interval of 200 units gives (200 - 20) / 220 = 0.82, so the card becomes about 180 by 98.
    // From 240 units on, it keeps its full size.
    const double size = std::min(1.0, (interval() / getAdaptX() - Gap) / CardWidth);
    card.group2D()->scaleX = card.group2D()->scaleY = size;
    card.setWidth(getAdaptX(CardWidth * size));
    card.setHeight(getAdaptY(CardHeight * size));
    card.setY(std::round((height() - card.height()) / 2));
}

void CardStrip::fitCards() const {
    for (const auto& card : _cards) fit(*card);
}

void CardStrip::removeCards() {
    // The list is emptied before the cards are removed, so code that runs during the removal finds
    // an empty strip.
    for (const auto& card : std::exchange(_cards, {})) card->removeFromParent(true);
    _chosen = 0;
}

bool CardStrip::has(uint32_t id) const { return std::ranges::count(_cards, id, &StripCard::id); }

// An unknown id gives 0, the same as the first card; has() tells the two cases apart.
size_t CardStrip::placeOf(uint32_t id) const {
    const auto card = std::ranges::find(_cards, id, &StripCard::id);
    return card == _cards.end() ? 0 : static_cast<size_t>(card - _cards.begin());
}

void CardStrip::setTo(uint32_t id) { setToPage(placeOf(id)); }

void CardStrip::choose(uint32_t id, bool rolls) {
    // Stored before the strip moves, so that update() finds the same card when the roll ends and
    // doesn't notify a second time.
    _chosen = placeOf(id);
    rolls ? _scroller.throwToPage(static_cast<double>(_chosen)) : setToPage(_chosen);
    notifyChosen();
}

void CardStrip::notifyChosen() {
    onChosen();
    // Shows the new price at once, so that a press on BUY that began at the old price doesn't buy this card.
    if (UIView* page = getMoleculeView()) page->refreshTree();
    uiWindow().refreshSoon();
}

void CardStrip::setToPage(size_t index) {
    _chosen = index;
    _scroller.stopScrolling();
    _scroller.setToPage(static_cast<int32_t>(index));
    // Without this, the cards would stay at the old position until the next update().
    placeCards();
}

void CardStrip::onTap(size_t index) {
    if (_scroller.horizontalDragHappened()) return;
    // This leaves _chosen as it is; update() changes it when the strip has come to rest.
    if (index != _chosen || !isStopped()) return _scroller.throwToPage(static_cast<double>(index));
    notifyChosen();
}

void CardStrip::placeCards() {
    const double place = _scroller.horizontalScrollPosition() / _scroller.actualWidth();
    for (const auto& card : _cards) {
        // With a width of 1000, an interval of 200 and cards 180 wide, a card in the middle has x
        // = 410. At place 2.5, card 3 is at 410 + 0.5 * 200 = 510 and card 2 at 310.
        const double x = std::round((width() - card->width()) / 2 + (card->serialNO - place) * interval());
        if (card->x() != x) card->setX(x);
        card->setVisible(x > -card->width() && x < width());
    }
}

void CardStrip::update(double dt) {
    _scroller.update();
    placeCards();
    UIViewContainer2D::update(dt);
    if (_cards.empty() || !isAtRest()) return;
    const auto resting =
        static_cast<size_t>(std::clamp<int64_t>(_scroller.horizontalPageIndex(), 0, std::ssize(_cards) - 1));
    // Stores the new card and compares it with the old one in one step, so the sound and onChosen
    // come once per change.
    if (std::exchange(_chosen, resting) == resting) return;
    views().playSound(_cards[resting]->soundname);
    notifyChosen();
}

// A new size stops the scroller, perhaps between two cards, so the strip is aligned again.
void CardStrip::screenAdapt(double ws, double hs) {
    _scroller.screenAdapt(ws, hs);
    UIViewContainer2D::screenAdapt(ws, hs);
    if (_cards.empty()) return;
    fitCards();
    setToPage(_chosen);
}

void CardStrip::dispose() {
    _scroller.dispose();
    UIViewContainer2D::dispose();
}

void liftOverHomeBar(const UIView& page) {
    if (!uiWindow().isIPHONEX()) return;
    for (const auto& view : page.children()) {
        // The shift is added to the present align point, so a second call on the same page would
        // lift the views again.
        if (view->isBorder(UIView::SOUTH_BORDER))
            view->setAlignPointY(view->alignPointY() + view->getAdaptY(UIWindow::IPHONEX_SAFE_AREA - 20));
    }
}

void placeBesideStatistics(UIView& head, UIView* below) {
    if (!uiWindow().isIPHONEX()) return;
    head.setAlignPointX(head.alignPointX() + head.getAdaptX(268));
    // This value is set outright, while the other two shifts add to the present ones, so a second
    // call would move the views further.
    head.setAlignPointY(head.getAdaptY(-169.0 - UIWindow::IPHONEX_SAFE_AREA));
    if (below)
        below->setAlignPointY(below->alignPointY() - below->getAdaptY(UIWindow::IPHONEX_SAFE_AREA + 10));
}
