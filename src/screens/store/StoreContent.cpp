#include "screens/store/StoreContent.h"

#include "screens/kit/CardRow.h"

void StoreContent::lineUp(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards) {
    constexpr double Margin = 16, Gap = 8;
    if (cards.empty()) return;
    const UIView& card = *cards.front();
    double needed = -Gap;
    for (const auto& each : cards) needed += each->getAntiAdaptX(each->width()) + Gap;
    const double window = UIWindow::instance()->windowSize().x;
    list.init(window, card.getAntiAdaptY(card.height()));
    showBesideNotch(list);
    for (const auto& each : cards) appendCard(list, each, std::max(Margin, (window - needed) / 2), Gap);
}
