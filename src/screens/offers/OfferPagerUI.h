#pragma once
#include "screens/kit/PopUI.h"

class Carousel;
class UIText;
class UIViewContainer2D;

// The frame of both windows with offers: a title, pages side by side, and a dot for each.
class OfferPagerUI : public PopUI {
public:
    static const ScreenLayout Layout;
    void update(double dt) override;

protected:
    // `pages` is the document that they are built from: the window waits for its pictures, too.
    void load(const ScreenLayout& pages);
    void addList(const Ref<UIView>& page, bool isSelected);  // the last selected one is shown
    void showDots();                                         // once all pages are there

    Ref<UIText> _title;

private:
    void setCurrentPage(size_t index);

    Ref<Carousel> _scrollbar;
    Ref<UIViewContainer2D> _pageIcons;
    Ref<UIView> _currentPage;
    size_t _markedPage = 0;
};
