/*
 * Lays out a tab's cards in one row, and lets their scroll position be carried over to a
 * replacement.
 */
#include "screens/store/StoreContent.h"

#include "screens/kit/CardRow.h"

void StoreContent::fillCardList(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards) {
    constexpr double Margin = 16, Gap = 8;
    if (cards.empty()) return;
    _cardList = &list;
    const UIView& card = *cards.front();
    // Starts at -Gap because n cards have n - 1 gaps. Three cards of 200 need 616: a window of
    // 1000 leaves a margin of 192, and one of 600 gets the minimum of 16.
    double needed = -Gap;
    for (const auto& each : cards) needed += each->getAntiAdaptX(each->width()) + Gap;
    const double window = uiWindow().windowSize().x;
    list.init(window, card.getAntiAdaptY(card.height()));
    showBesideNotch(list);
    for (const auto& each : cards) appendCard(list, each, std::max(Margin, (window - needed) / 2), Gap);
}

double StoreContent::scrolled() const {
    return _cardList ? _cardList->scroller().horizontalScrollPosition() : 0;
}

void StoreContent::scrollTo(double pixels) {
    if (!_cardList) return;
    Scroller& scroller = _cardList->scroller();
    // The limit is kept at 0 or more because std::clamp needs an upper bound that isn't below the
    // lower one.
    const double end = std::max(0.0, scroller.maxHorizontalScrollPosition());
    scroller.setHorizontalScrollPosition(std::clamp(pixels, 0.0, end));
}
