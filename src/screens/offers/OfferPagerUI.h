#pragma once
#include "screens/kit/PopUI.h"

class Carousel;
class UIText;
class UIViewContainer2D;

// The base class of SaleUI and PackageSaleUI: a window with a title, pages side by side, and a dot for each
// page. It rebuilds the pages when the offers change, and closes when there are none left.
class OfferPagerUI : public PopUI {
public:
    static const ScreenLayout Layout;
    void refresh() override;
    void update(double dt) override;

protected:
    // `pages` is the layout of the pages. The window opens only when the pictures of that layout are loaded,
    // too.
    void load(const ScreenLayout& pages);
    // The window opens on the last page that was added with `isSelected`. When the pages are rebuilt, it
    // stays on the page with the same `offer`.
    void addList(const Ref<UIView>& page, bool isSelected, std::string offer);

    virtual bool hasOffers() const = 0;
    virtual bool isOutdated() const = 0;  // whether the offers have changed since the pages were built
    virtual void addPages() = 0;

    Ref<UIText> _title;

private:
    void renewPages();
    void showDots();

    Ref<Carousel> _scrollbar;
    Ref<UIViewContainer2D> _pageIcons;
    Ref<UIView> _currentPage;
    bool _isRenewed = false;
    std::vector<std::string> _pageNames;  // the `offer` of each page
};
