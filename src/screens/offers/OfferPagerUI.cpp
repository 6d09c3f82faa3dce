/*
 * Keeps the pages and their dots in step with the offers. When the offers are outdated, refresh()
 * rebuilds everything through the derived class's addPages(), which hands its pages to addList();
 * after that it moves the mark to the page in view. The offer names are stored in the order of the
 * pages, and a rebuild uses them to find the player's page again.
 */
#include "screens/offers/OfferPagerUI.h"

#include "screens/kit/Carousel.h"
#include "screens/kit/Kit.h"

namespace {

constexpr double DotPitch = 15;
const ScreenLayout Dot{LayoutName{"sale"}.row("default_page"), {}};

}  // namespace

const ScreenLayout OfferPagerUI::Layout{LayoutName{"sale"},
                                        {{"title", &OfferPagerUI::_title},
                                         {"scrollbar", &OfferPagerUI::_scrollbar},
                                         {"page_icons", &OfferPagerUI::_pageIcons},
                                         {"current_page", &OfferPagerUI::_currentPage},
                                         {"onCloseButtonClicked", &OfferPagerUI::closeUI}}};

void OfferPagerUI::load(const ScreenLayout& pages) { Layout.load(*this, pages.allPictures()); }

void OfferPagerUI::addList(const Ref<UIView>& page, bool isSelected, std::string offer) {
    _pageNames.push_back(std::move(offer));
    page->serialNO = static_cast<uint32_t>(_scrollbar->pages().size());
    page->setName(page->name() + "_" + std::to_string(page->serialNO + 1));
    _scrollbar->addPage(page);
    // Only the first build obeys `isSelected`; later ones leave the place to renewPages().
    if (isSelected && !_isRenewed) _scrollbar->jumpTo(page->serialNO);
}

void OfferPagerUI::refresh() {
    // The rebuild waits while the pages are pressed, so that they are not removed during a swipe.
    if (hasOffers() && isOutdated() && !_scrollbar->isPressed()) renewPages();
    // Uses the same formula as showDots(): with three pages the places are -22.5, -7.5 and 7.5.
    const double middle = double(_scrollbar->pages().size()) / 2;
    _currentPage->setAlignPointX(
        _currentPage->getAdaptX(DotPitch * (double(_scrollbar->pageInView()) - middle)));
}

void OfferPagerUI::renewPages() {
    const size_t place = _scrollbar->pageInView();
    // The names must be emptied here, since addList() appends to them.
    const auto before = std::exchange(_pageNames, {});
    _scrollbar->removePages();
    addPages();
    showDots();
    // The first build skips this and keeps the page chosen by addList(). Later, an offer that has
    // gone is replaced by the page at its place, or by the last one: place 2 becomes 1 if two
    // pages are left.
    if (std::exchange(_isRenewed, true) && !_pageNames.empty() && place < before.size()) {
        const auto same = std::ranges::find(_pageNames, before[place]);
        _scrollbar->jumpTo(same != _pageNames.end() ? same - _pageNames.begin()
                                                    : std::min(place, _pageNames.size() - 1));
    }
}

void OfferPagerUI::showDots() {
    _pageIcons->removeAllChildren(true, _currentPage.get());
    const size_t count = _scrollbar->pages().size();
    for (size_t i = 0; i < count; ++i) {
        const auto dot = Dot.make("default_page_" + std::to_string(i + 1));
        dot->rectContribute = false;
        _pageIcons->addChild(dot);
        dot->setAlignPointX(dot->getAdaptX(DotPitch * (double(i) - double(count) / 2)));
    }
    _pageIcons->group2D()->add(_currentPage->group2D());  // draws the mark of the current page above the dots
    _pageIcons->setVisible(true);
}

void OfferPagerUI::update(double dt) {
    PopUI::update(dt);
    if (!disposed() && !hasOffers()) closeUI();
}
