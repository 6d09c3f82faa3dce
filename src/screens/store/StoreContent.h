#pragma once
#include "ui/core/UISprite.h"

class UIScrollBar2D;

// What stands below the store's tabs. It builds itself in its constructor, anew at each switch.
class StoreContent : public UISprite {
public:
    virtual void setAllButtonsInfo() {}            // the sales have changed
    virtual bool isBusy() const { return false; }  // the store is not built anew until this is over

protected:
    // Fills a list that runs across the window. Cards that leave room stand in the middle.
    static void lineUp(UIScrollBar2D& list, const std::vector<Ref<UIView>>& cards);
};
