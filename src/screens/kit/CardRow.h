#pragma once
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIScrollBar2D.h"

// Adds a card to a row that spans the window, with a margin (in layout units) before the first card and after
// the last.
inline void appendCard(UIScrollBar2D& row, const Ref<UIView>& card, double margin, double gap) {
    UIViewContainer2D& content = *row.content();
    card->setAlignPointX(margin);
    content.reCalcRect();  // removes the margin after the previous last card
    row.appendList(card, gap);
    content.setWidth(content.width() + content.getAdaptX(margin));
    row.initListRect();
}

// On a screen with a notch, the window is narrower than the screen. This function extends the visible part of
// the row to the right edge of the screen and, if `left` is true, also to the left edge.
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
