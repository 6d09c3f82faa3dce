#pragma once
#include "ui/core/UISprite.h"

class UIScrollBar2D;

// What stands below the store's tabs. It builds itself in its constructor, anew at each switch, and when it
// is outdated.
class StoreContent : public UISprite {
public:
    virtual bool isOutdated() const { return false; }  // other things are on sale than it has cards for
    virtual bool isBusy() const { return false; }      // it must not be taken away now
    double scrolled() const;                           // pixels that its cards have been moved by
    void scrollTo(double pixels);

protected:
    // Fills a list that runs across the window. Cards that leave room stand in the middle.
    void lineUp(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards);

private:
    Weak<UIScrollBar2D> _lined;
};
