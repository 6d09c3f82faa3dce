#pragma once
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
