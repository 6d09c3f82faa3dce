#pragma once
#include "screens/kit/PopUI.h"

class Carousel;
class UIText;
class UIViewContainer2D;

// The frame of both windows with offers: a title, pages side by side, and a dot for each. When the offers
// change its pages are made anew, and it closes with the last of them.
class OfferPagerUI : public PopUI {
public:
    static const ScreenLayout Layout;
    void refresh() override;
    void update(double dt) override;

protected:
    // `pages` is the document that they are built from: the window waits for its pictures, too.
    void load(const ScreenLayout& pages);
    // At first the last selected one is shown. When the pages are made anew, the one of that name stays in
    // view.
    void addList(const Ref<UIView>& page, bool isSelected, std::string offer);

    virtual bool hasOffers() const = 0;
    virtual bool isOutdated() const = 0;  // the pages show other offers than there are
    virtual void addPages() = 0;

    Ref<UIText> _title;

private:
    void renewPages();
    void showDots();

    Ref<Carousel> _scrollbar;
    Ref<UIViewContainer2D> _pageIcons;
    Ref<UIView> _currentPage;
    bool _isRenewed = false;
    std::vector<std::string> _pageNames;  // by the pages
};
