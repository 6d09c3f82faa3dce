/*
 * Lays items out along one axis and moves them by the distances that the scroller reports; the
 * container itself stays in place. process() collects the items, the layout then gives the
 * scroller its page and content sizes, and the page points are made from the resulting page count.
 * In each frame the scroller advances first, and the points and the bound slider follow it. When
 * scrolling ends on a new centre item, that item's handler is called if centring is on.
 */
#include "ui/widgets/quads/ScrollStrip.h"

#include "runtime/base/Numbers.h"
#include "runtime/base/Xml.h"
#include "shell/QXUtility.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/quads/UIScrollBarButton.h"
#include "ui/widgets/quads/UIScrollBarSprite.h"
#include "ui/widgets/quads/UISlider.h"

template <class Item>
ScrollStrip<Item>::ScrollStrip(double nearPage) : Scrollable(this), _nearPage(nearPage) {
    _scroller.snapToPages = true;
    _scroller.setVerticalScrollPolicy(Scroller::SCROLL_POLICY_OFF);
    // The scroller only reports movement; these handlers apply it to the items.
    _scroller.addEventListener(UIEvent::HORIZONTAL_SCROLL, this, &ScrollStrip::onHorizontalScroll);
    _scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &ScrollStrip::onVerticalScroll);
    _scroller.addEventListener(UIEvent::SCROLL_COMPLETE, this, &ScrollStrip::onScrollComplete);
}

template <class Item>
void ScrollStrip<Item>::dispose() {
    _scroller.dispose();
    UIViewContainer::dispose();
}

// --- Items ---

template <class Item>
void ScrollStrip<Item>::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    const auto text = [&](const char* name) { return std::string_view(element.attribute(name).value()); };
    const auto number = [&](const char* name, double least) {
        const double value = toNumber(text(name));
        return value > least ? value : least;  // invalid text is NaN and gives `least`, too
    };
    _centring = text("buttontype") == "scrollbutton";
    scrollable = text("scrollable") != "false";
    showItemCnt = number("showcnt", 0);
    // At least 1, because layPages() divides by it.
    haveItemCnt = toI32(number("havecnt", 1));
    _firstLastOffsetItemCnt = toI32(number("firstlastoffset", 0));
    _pagePointInterval = number("pagepointinterval", 0);
    // An attribute that is absent leaves the value set in code.
    if (!text("offset").empty()) offset = number("offset", 0);
    if (!text("noPages").empty()) noPages = text("noPages") != "false";
    _scroller.snapToPages = !noPages;
}

template <class Item>
void ScrollStrip<Item>::process() {
    UIViewContainer::process();
    // Starts afresh, so a repeated process() doesn't list an item twice.
    _items.clear();
    for (const auto& child : children()) {
        if (const auto image = std::dynamic_pointer_cast<UIImage>(child)) {
            // The two marked images are only patterns for the page points. They leave the strip
            // but are kept, so a later process() can copy them again. Other images stay as
            // ordinary children.
            auto* point = image->info == "currentpagepoint"     ? &_currentPoint
                          : image->info == "alternatepagepoint" ? &_alternatePoint
                                                                : nullptr;
            if (!point) continue;
            *point = image;
            image->removeFromParent();
        } else if (const auto item = std::dynamic_pointer_cast<Item>(child)) {
            _items.push_back(item);
            item->scrollBar = this;
            item->pausesOffScreen = true;
        }
    }
    finishAddButtons();
    // Needs the page count that the layout has just given to the scroller.
    makePagePoints();
}

template <class Item>
void ScrollStrip<Item>::finishAddButtons() {
    if (!isHorizontal() && !isVertical()) return;
    // Items with the same serialNO keep the order in which they were added.
    std::ranges::stable_sort(_items, {}, [](const Ref<Item>& item) { return item->serialNO; });
    noPages ? layRow() : layPages();
}

template <class Item>
void ScrollStrip<Item>::layPages() {
    // Cutting off the fraction later rounds the pages up: 10 items in steps of 4 give 3.25, so 3
    // pages, while 8 items give 2.75, so 2. Each item of offset takes one page off at both ends: 7
    // items in steps of 1 with an offset of 1 give 5. An empty strip gives less than 1 and fails
    // the check below.
    const double needed = (double(_items.size()) - 1) / haveItemCnt + 1 - 2 * _firstLastOffsetItemCnt;
    QXUtility::ReleaseAssert(needed >= 1, "[UIScrollBar][finishAddButtons] pageCnt not> 0! _buttons.length:" +
                                              std::to_string(_items.size()) + ", _firstLastOffset" +
                                              std::to_string(_firstLastOffsetItemCnt) +
                                              ", pageCnt:" + std::to_string(int(needed)));
    // A derived class may change the number of pages here.
    const int32_t pages = pageCount(static_cast<int32_t>(needed));
    const bool vertical = isVertical();
    const double length = vertical ? height() : width();
    // With a showItemCnt of 0, one item takes the whole length.
    const double interval = showItemCnt > 0 ? length / showItemCnt : length;
    const int32_t side = haveItemCnt + 2 * _firstLastOffsetItemCnt;
    // An odd group of more than one item starts one interval before the centre. With a length of
    // 600, 3 visible items and an offset of 1, the interval is 200 and the first centres are 100,
    // 300 and 500, so the second item stands in the middle.
    double middle = pagesFrom() + length / 2 - (side > 1 && side % 2 ? interval : 0);
    for (size_t i = 0; i < _items.size(); ++i) {
        Item& item = *_items[i];
        vertical ? item.setCenterY(middle) : item.setCenterX(middle);
        middle += interval;
        if (_centring) item.atCenterHorizontalPageIndex = static_cast<int32_t>(i);
    }
    // The scroller works with the length of a page turn, not of the strip: an interval of 200 and
    // a haveItemCnt of 2 make pages of 400.
    const double page = interval * haveItemCnt;
    _contentLength = page * pages;
    if (vertical)
        _scroller.init(Box{0, 0, 0, page}, Box{0, 0, 0, _contentLength}, 0, pages);
    else
        _scroller.init(Box{0, 0, page, 0}, Box{0, 0, _contentLength, 0}, pages);
    // Remembered now, so that a scroll that ends on the same item doesn't call its handler.
    _selected = centerItem().get();
}

template <class Item>
void ScrollStrip<Item>::layRow() {
    const bool vertical = isVertical();
    const double gap = vertical ? getAdaptY(offset) : getAdaptX(offset);
    // The gap also stands before the first item and after the last: a gap of 10 and three items of
    // 100 give positions 10, 120 and 230, and a length of 340.
    double end = gap;
    for (const auto& item : _items) {
        vertical ? item->setY(end) : item->setX(end);
        end += (vertical ? item->height() : item->width()) + gap;
    }
    _contentLength = end;
    _scroller.init(Box{0, 0, width(), height()},
                   vertical ? Box{0, 0, width(), end} : Box{0, 0, end, height()});
}

template <class Item>
Ref<Item> ScrollStrip<Item>::centerItem() const {
    const auto found = std::ranges::find(_items, horizontalPageIndex(), [](const Ref<Item>& item) {
        return item->atCenterHorizontalPageIndex;
    });
    return found == _items.end() ? nullptr : *found;
}

// --- Scrolling ---

template <class Item>
void ScrollStrip<Item>::screenAdapt(double ws, double hs) {
    _scroller.screenAdapt(ws, hs);
    UIViewContainer::screenAdapt(ws, hs);
}

template <class Item>
void ScrollStrip<Item>::update(double dt) {
    // Comes first, so that the points and the slider below show the new position.
    _scroller.update();
    showPagePoints();
    if (_slider && _slider->visible()) updateSlider();
    UIViewContainer::update(dt);
}

template <class Item>
void ScrollStrip<Item>::onHorizontalScroll(UIEvent& event) {
    // The event carries a change in pixels, not a position, so it is added to each item.
    for (const auto& item : _items) item->setX(item->x() + std::any_cast<double>(event.data));
}
template <class Item>
void ScrollStrip<Item>::onVerticalScroll(UIEvent& event) {
    for (const auto& item : _items) item->setY(item->y() + std::any_cast<double>(event.data));
}

template <class Item>
void ScrollStrip<Item>::onScrollComplete() {
    if (noPages || !_centring) return;
    const auto item = centerItem();
    // Snapping back to the same item isn't a new choice.
    if (!item || item.get() == _selected.get()) return;
    // Stored before the call, since the handler may scroll the strip again.
    _selected = item.get();
    item->callback();
}

template <class Item>
bool ScrollStrip<Item>::dragHappened() const {
    return isVertical() ? _scroller.verticalDragHappened()
                        : isHorizontal() && _scroller.horizontalDragHappened();
}

template <class Item>
bool ScrollStrip<Item>::isAtDestPage() const {
    return std::abs(_scroller.horizontalScrollPosition() - _scroller.horizontalPagePos()) <= _nearPage;
}

template <class Item>
void ScrollStrip<Item>::setToPage(int32_t horizontalPage, int32_t verticalPage) {
    _scroller.setToPage(horizontalPage, verticalPage);
    // A jump counts as already selected, so the handler isn't called for it. throwToPage() leaves
    // this alone, so its end can call the handler.
    _selected = centerItem().get();
}

template <class Item>
void ScrollStrip<Item>::throwToPage(double horizontalPage, double verticalPage, double duration) {
    _scroller.throwToPage(horizontalPage, verticalPage, duration);
}

template <class Item>
void ScrollStrip<Item>::turn(int steps) {
    const auto center = std::ranges::find(_items, centerItem());
    // Without a centre item there is nothing to count from. A step past either end is ignored,
    // too.
    if (center == _items.end()) return;
    const auto place = center - _items.begin() + steps;
    if (place >= 0 && place < std::ssize(_items)) _items[place]->setToCenter();
}

// --- Page points and slider ---

template <class Item>
void ScrollStrip<Item>::makePagePoints() {
    // Removes the points of an earlier call, which would otherwise pile up.
    for (auto* points : {&_alternatePagePoint, &_currentPagePoint}) {
        for (const auto& point : std::exchange(*points, {})) point->removeFromParent(true);
    }
    if (!_currentPoint || !_alternatePoint) return;
    const bool vertical = isVertical();
    const int32_t pages = vertical ? _scroller.verticalPageCnt() : _scroller.horizontalPageCnt();
    const double interval = vertical ? getAdaptY(_pagePointInterval) : getAdaptX(_pagePointInterval);
    // Centres the row of points: 4 pages, an interval of 20 and a width of 200 start at 70 and end
    // at 130.
    double middle = pointsFrom() + (vertical ? height() : width()) / 2 - (pages - 1) * interval / 2;
    const auto add = [&](const UIImage& like, const std::string& name) {
        const auto point = make<UIImage>();
        // The pattern may have been scaled for another ratio than the strip, so its sizes are
        // converted: from 1 to 1.5, a width of 20 becomes 30.
        const glm::dvec2 zoom = screenAdaptRatio() / like.screenAdaptRatio();
        point->setName(name);
        point->filename = like.filename;
        point->rectContribute = false;
        addChild(point);
        point->setWidth(like.width() * zoom.x);
        point->setHeight(like.height() * zoom.y);
        point->createSprite2D();
        vertical ? point->setCenterY(middle) : point->setCenterX(middle);
        // Along the strip the point follows its page; across it, it keeps the place of the
        // pattern.
        vertical ? point->setX(like.x() * zoom.x) : point->setY(like.y() * zoom.y);
        return point;
    };
    for (int32_t i = 0; i < pages; ++i, middle += interval) {
        _alternatePagePoint.push_back(add(*_alternatePoint, "alternatePagePoint" + std::to_string(i)));
        _currentPagePoint.push_back(add(*_currentPoint, "currentPagePoint" + std::to_string(i)));
    }
    // Gives the new points the visibility that was chosen before they existed.
    setHavePage(_havePage);
}

template <class Item>
void ScrollStrip<Item>::setHavePage(bool shown) {
    _havePage = shown;
    for (const auto& point : _alternatePagePoint) point->setVisible(shown);
    showPagePoints();
}

template <class Item>
void ScrollStrip<Item>::showPagePoints() {
    // Only the current points are switched here; the alternate ones stay visible under
    // setHavePage().
    const int32_t page = isVertical() ? _scroller.verticalPageIndex() : _scroller.horizontalPageIndex();
    for (size_t i = 0; i < _currentPagePoint.size(); ++i)
        _currentPagePoint[i]->setVisible(_havePage && static_cast<int32_t>(i) == page);
}

template <class Item>
void ScrollStrip<Item>::boundWith(const Ref<UISlider>& slider) {
    _slider = slider.get();
    const bool vertical = slider->isVertical();
    const auto length = [vertical](const UIView& view) { return vertical ? view.height() : view.width(); };
    const double track = length(*slider->sliderBar);
    const double seen = vertical ? _scroller.actualHeight() : _scroller.actualWidth();
    // The thumb takes the visible share of the track: 300 of 1200 pixels on a track of 200 give
    // 50. Without content it becomes longer than the track, which hides the slider below. The
    // layout must have run before, as it sets the content length.
    const double thumb = _contentLength > 0 ? seen / _contentLength * track : track + 1;
    UISliderButton& button = *slider->sliderButton;
    for (UIView* part : {static_cast<UIView*>(&button), button.children()["pressed"].get(),
                         button.children()["background"].get()}) {
        if (part) vertical ? part->setHeight(std::min(thumb, track)) : part->setWidth(std::min(thumb, track));
    }
    slider->setVisible(thumb <= track);
    updateSlider();
}

template <class Item>
void ScrollStrip<Item>::updateSlider() {
    const bool vertical = isVertical();
    const double range =
        vertical ? _scroller.maxVerticalScrollPosition() : _scroller.maxHorizontalScrollPosition();
    const double position =
        vertical ? _scroller.verticalScrollPosition() : _scroller.horizontalScrollPosition();
    // Content that fits has no range to scroll, and counts as 0.
    const double percent = range > 0 ? position / range : 0;
    if (std::abs(_slider->percent() - percent) >= 0.005) _slider->setPercent(percent);
}

// The templates are defined in this .cpp, so each item type needs a line here, or its users won't
// link.
template class ScrollStrip<UIScrollBarButton>;
template class ScrollStrip<UIScrollBarSprite>;
