#pragma once
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/Scroller.h"

class UIImage;
class UISlider;

// A scrollable row or column of items. It scrolls either page by page, with one item in the centre of each
// page, or freely. The base of UIScrollBar and UIScrollBarView.
//
// Items are sorted by their serialNO. Call process() after adding items, and finishAddButtons() after
// changing a serialNO.
template <class Item>
class ScrollStrip : public UIViewContainer, public Scrollable {
public:
    using Items = std::vector<Ref<Item>>;

    bool noPages = false;     // if true, the strip scrolls freely, with items side by side
    double offset = 0;        // only with noPages: the space before and between items, in layout units
    double showItemCnt = 1;   // only without noPages: the number of items visible at once
    int32_t haveItemCnt = 1;  // only without noPages: how many items a page turn scrolls by
    void finishAddButtons();  // lays the items out, from the first page on

    virtual bool isHorizontal() const = 0;
    virtual bool isVertical() const = 0;
    int32_t horizontalPageIndex() const { return _scroller.horizontalPageIndex(); }
    // Jumps to a page, without an animation.
    void setToPage(int32_t horizontalPage = -1, int32_t verticalPage = -1);
    void throwToPage(double horizontalPage = -1, double verticalPage = -1, double duration = 0.5);
    void next() { turn(1); }

    // True if the touch was not a tap: the item below the finger must not be pressed.
    bool dragHappened() const;
    bool isPressed() const { return _scroller.isPressed(); }
    bool isAtDestPage() const;

    void setHavePage(bool shown);
    void boundWith(const Ref<UISlider>& slider);  // its thumb shows how far the strip has scrolled

    void dispose() override;
    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;
    void setFromXml(const XmlElement& element) override;
    void process() override;

protected:
    // isAtDestPage() is true if the strip is at most `nearPage` pixels away from the page.
    explicit ScrollStrip(double nearPage);
    const Items& items() const { return _items; }
    Ref<Item> centerItem() const;                   // the item in the centre of the page, or null
    virtual double pagesFrom() const { return 0; }  // added to the position of each item, in pixels
    virtual double pointsFrom() const { return 0; }
    virtual int32_t pageCount(int32_t needed) const { return needed; }

    Weak<Item> _selected;  // the item that was in the centre last

private:
    void layPages();
    void layRow();
    void makePagePoints();
    void showPagePoints();
    void turn(int steps);
    void onHorizontalScroll(UIEvent& event);
    void onVerticalScroll(UIEvent& event);
    void onScrollComplete();
    void updateSlider();

    const double _nearPage;
    Items _items;
    bool _centring = false;  // items call their handler when they reach the centre
    int32_t _firstLastOffsetItemCnt = 0;
    double _contentLength = 0;
    bool _havePage = true;

    double _pagePointInterval = 0;
    Ref<UIImage> _currentPoint, _alternatePoint;  // dots that show the current page; copied for each page
    std::vector<Ref<UIImage>> _currentPagePoint, _alternatePagePoint;
    Weak<UISlider> _slider;
};
