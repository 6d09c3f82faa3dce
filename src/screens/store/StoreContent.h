#pragma once
#include "ui/core/UISprite.h"

class UIScrollBar2D;

// The content below the store's tabs. It is built in its constructor, and replaced when the player selects a
// tab or when it is outdated.
class StoreContent : public UISprite {
public:
    virtual bool isOutdated() const { return false; }  // whether the goods on sale differ from its cards
    virtual bool isBusy() const { return false; }      // whether it must not be replaced now
    double scrolled() const;                           // scroll position of its cards, in pixels
    void scrollTo(double pixels);

protected:
    // Fills a list that is as wide as the window. If there is room, the cards are centred.
    void fillCardList(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards);

private:
    Weak<UIScrollBar2D> _cardList;
};
