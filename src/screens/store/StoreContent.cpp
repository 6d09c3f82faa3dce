#include "screens/store/StoreContent.h"

#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIScrollBar2D.h"

void StoreContent::lineUp(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards) {
    constexpr double Margin = 16, Gap = 8;
    if (cards.empty()) return;
    const UIView& card = *cards.front();
    const double needed = static_cast<double>(cards.size()) * (card.getAntiAdaptX(card.width()) + Gap) - Gap;
    const UIWindow& window = *UIWindow::instance();
    const double room =
        window.windowSize().x - 2 * (window.isIPHONEX() ? UIWindow::IPHONEX_SAFE_AREA : Margin);
    const double width = std::min(needed, room);
    list.setAlignPointX(list.getAdaptX((window.windowSize().x - width) / 2));
    list.init(width, card.getAntiAdaptY(card.height()));
    for (const auto& each : cards) list.appendList(each, Gap);
}
