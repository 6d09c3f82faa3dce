#pragma once
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/Scroller.h"

class UIImage;
class UISlider;

// Items in a row that scrolls: in pages, each with an item in the middle, or freely. What UIScrollBar has in
// common with UIScrollBarView; `Item` is what lies in it.
//
// The items stand in the order of their serialNO. Whoever adds some or changes that calls process() or
// finishAddButtons().
template <class Item>
class ScrollStrip : public UIViewContainer, public Scrollable {
public:
    using Items = std::vector<Ref<Item>>;

    bool noPages = false;     // it scrolls freely, its items side by side
    double offset = 0;        // units before the first of these and between two
    double showItemCnt = 1;   // in pages: how many fit in
    int32_t haveItemCnt = 1;  // and how many one page turns
    void finishAddButtons();  // lays the items out, from the first page on

    virtual bool isHorizontal() const = 0;
    virtual bool isVertical() const = 0;
    int32_t horizontalPageIndex() const { return _scroller.horizontalPageIndex(); }
    void setToPage(int32_t horizontalPage = -1, int32_t verticalPage = -1);  // at once
    void throwToPage(double horizontalPage = -1, double verticalPage = -1, double duration = 0.5);
    void next() { turn(1); }

    // The touch on it is no tap: whoever lifts on an item has scrolled.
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
    explicit ScrollStrip(double nearPage);  // pixels beside a page that count as there
    const Items& items() const { return _items; }
    Ref<Item> centerItem() const;                   // of the present page, in strips that put one there
    virtual double pagesFrom() const { return 0; }  // added to the places of the items in pages
    virtual double pointsFrom() const { return 0; }
    virtual int32_t pageCount(int32_t needed) const { return needed; }

    Weak<Item> _selected;  // the last one to stand in the middle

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
    bool _centring = false;  // items come to the middle and are told so
    int32_t _firstLastOffsetItemCnt = 0;
    double _contentLength = 0;
    bool _havePage = true;

    double _pagePointInterval = 0;
    Ref<UIImage> _currentPoint, _alternatePoint;  // after which the others are made
    std::vector<Ref<UIImage>> _currentPagePoint, _alternatePagePoint;
    Weak<UISlider> _slider;
};
