#pragma once
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIScrollBar2D.h"

// Adds a card to a row that runs from one edge of the window to the other. It has so many units before its
// first card and behind its last.
inline void appendCard(UIScrollBar2D& row, const Ref<UIView>& card, double margin, double gap) {
    UIViewContainer2D& content = *row.content();
    card->setAlignPointX(margin);
    content.reCalcRect();  // without the margin behind the former last card
    row.appendList(card, gap);
    content.setWidth(content.width() + content.getAdaptX(margin));
    row.initListRect();
}

// Where the window ends at a notch, the cards stay in sight to the end of the glass: on the right, and on the
// left of a row that begins there.
inline void showBesideNotch(UIScrollBar2D& row, bool left = true) {
    const UIWindow& window = uiWindow();
    const double beside = (window.screenResolution().x - window.windowSize().x) / 2;
    if (beside <= 0) return;
    const double start = left ? -beside : 0;
    row.mask()->clear();
    row.mask()->beginFill(0xFFFFFF);
    row.mask()->rect(start, 0, row.getAntiAdaptX(row.width()) + beside - start,
                     row.getAntiAdaptY(row.height()));
}
