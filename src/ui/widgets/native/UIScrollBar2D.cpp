#include "ui/widgets/native/UIScrollBar2D.h"

#include "runtime/base/Xml.h"
#include "runtime/display/FadingMask.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {
const ViewType<UIScrollBar2D> scrollbar2d{"scrollbar2d"};

// Returns how much of the row at `edge` is before the edge, and how much after it.
glm::dvec2 cutAt(double edge, const UIView& rows, bool sideways) {
    for (const auto& row : rows.children()) {
        const Box& place = row->rect();
        const double from = sideways ? place.x : place.y, to = from + (sideways ? place.width : place.height);
        if (row->visible() && from < edge && edge < to) return {edge - from, to - edge};
    }
    return {0, 0};
}
bool runsSideways(const Scroller& scroller) {
    return scroller.verticalScrollPolicy() == Scroller::SCROLL_POLICY_OFF;
}
constexpr double LongestGap = 20;  // layout units; if more of a row is inside the list, fadeEnds() shows it
constexpr double IndicatorWidth = 4, IndicatorGap = 3;

}  // namespace

UIScrollBar2D::UIScrollBar2D() : Scrollable(this) {
    disableHorizontal(true);
    disableVertical(false);
    _scroller.addEventListener(UIEvent::HORIZONTAL_SCROLL, this, &UIScrollBar2D::onHorizontalScroll);
    _scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &UIScrollBar2D::onVerticalScroll);
}

void UIScrollBar2D::dispose() {
    _scroller.dispose();
    UIViewContainer2D::dispose();
}

void UIScrollBar2D::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    _indicatorInset = element.attribute("placeInset").as_double();
    if (!element.attribute("sideways").as_bool()) return;
    disableHorizontal(false);
    disableVertical(true);
}

void UIScrollBar2D::process() {
    UIViewContainer2D::process();
    if (!_content && !rect().empty()) init(getAntiAdaptX(width()), getAntiAdaptY(height()));
}

// --- Content ---

void UIScrollBar2D::init(double width, double height) {
    _content = std::dynamic_pointer_cast<UIViewContainer2D>(children()["content"]);
    addMask(width, height);
    const Box seen{0, 0, getAdaptX(width), getAdaptY(height)};
    initRect({x(), y(), seen.width, seen.height});
    _scroller.screenAdapt(screenAdaptRatio().x, screenAdaptRatio().y);
    _scroller.init(seen);
    initListRect();
}

void UIScrollBar2D::initListRect() {
    if (_content) _scroller.init({}, Box{0, 0, _content->width(), _content->height()});
}

void UIScrollBar2D::addList(const Ref<UIView>& view) {
    _content->addChild(view);
    _content->reCalcRect();
    initListRect();
}

void UIScrollBar2D::appendList(const Ref<UIView>& view, double gap) {
    if (_content->children().empty()) return addList(view);
    const glm::dvec2 ratio = view->screenAdaptRatio();
    if (runsSideways(_scroller))
        view->setAlignPointX((getAntiAdaptX(_content->width()) + gap) * ratio.x);
    else
        view->setAlignPointY((getAntiAdaptY(_content->height()) + gap) * ratio.y);
    addList(view);
}

void UIScrollBar2D::clearList() {
    _content->removeAllChildren(true);
    _content->reCalcRect();
    initListRect();
    resetScrollerPosition();
}

void UIScrollBar2D::removeList(const Ref<UIView>& view) {
    _content->removeChild(view);
    _content->reCalcRect();
    initListRect();
}

// If the layout has a child "trail", the visible part extends below the list by the height of this child.
void UIScrollBar2D::addMask(double width, double height) {
    removeMask();
    const auto trail = children()["trail"];
    const auto mask = make<FadingMask>();
    mask->beginFill(0xFFFFFF);
    const bool sideways = runsSideways(_scroller);
    mask->rect(0, 0, width + (sideways ? 0 : IndicatorGap + IndicatorWidth),
               height + (trail && trail->visible() ? getAntiAdaptY(trail->height()) : 0));
    group2D()->setMask(mask);
    group2D()->add(mask);
}

void UIScrollBar2D::removeMask() {
    if (const auto mask = this->mask()) mask->removeFromParent();
    group2D()->setMask(nullptr);
}

// --- Scrolling ---

void UIScrollBar2D::disableHorizontal(bool disable) {
    _scroller.setHorizontalScrollPolicy(disable ? Scroller::SCROLL_POLICY_OFF : Scroller::SCROLL_POLICY_ON);
}
void UIScrollBar2D::disableVertical(bool disable) {
    _scroller.setVerticalScrollPolicy(disable ? Scroller::SCROLL_POLICY_OFF : Scroller::SCROLL_POLICY_ON);
}

void UIScrollBar2D::onHorizontalScroll(UIEvent& event) {
    const double beyond = beyondRange().x, way = std::any_cast<double>(event.data);
    if (_content) _content->setX(_content->x() + way + beyond);
    if (beyond != 0) hold();
}
void UIScrollBar2D::onVerticalScroll(UIEvent& event) {
    const double beyond = beyondRange().y, way = std::any_cast<double>(event.data);
    if (_content) _content->setY(_content->y() + way + beyond);
    if (beyond != 0) hold();
}

glm::dvec2 UIScrollBar2D::beyondRange() const {
    if (!lock_scroll_range) return {0, 0};
    const glm::dvec2 at{_scroller.horizontalScrollPosition(), _scroller.verticalScrollPosition()};
    return at - glm::clamp(at,
                           {_scroller.minHorizontalScrollPosition(), _scroller.minVerticalScrollPosition()},
                           {_scroller.maxHorizontalScrollPosition(), _scroller.maxVerticalScrollPosition()});
}

// Called when a drag reaches the end of a list with a locked range: ends the drag there.
void UIScrollBar2D::hold() {
    const glm::dvec2 beyond = beyondRange();
    _scroller.resetPositionAndRecordScroll(_scroller.horizontalScrollPosition() - beyond.x,
                                           _scroller.verticalScrollPosition() - beyond.y);
    _scroller.letGo();
}

void UIScrollBar2D::moveToHead() {
    if (_content) _content->setY(0);
    _scroller.resetPosition(_scroller.horizontalScrollPosition(), 0);
    _scroller.onTouchEnd();
}

void UIScrollBar2D::resetScrollerPosition() {
    if (_content) _content->setX(0);
    _scroller.resetPosition();
    moveToHead();
}

void UIScrollBar2D::moveContent(double units) { _scroller.changeVerticalScrollPosition(-getAdaptY(units)); }

void UIScrollBar2D::update(double dt) {
    _scroller.update();
    UIViewContainer2D::update(dt);
    if (!_content) return;
    hideFarRows();
    // Rows don't fade in a horizontal list as wide as the window, nor in a list with a locked range.
    const bool fillsWindow =
        runsSideways(_scroller) && getAntiAdaptX(width()) >= uiWindow().windowSize().x - 1;
    if (!mask() || fillsWindow || lock_scroll_range) return;
    fadeEnds();
    drawScrollIndicator();
}

void UIScrollBar2D::drawScrollIndicator() {
    constexpr double Shortest = 32;
    const Box seen = mask()->drawnBounds();
    const double whole = getAntiAdaptY(_content->height()), hidden = whole - seen.height;
    // A list that can't be dragged scrolls by itself, so it shows no scroll indicator.
    const bool goesOn = scrollable && hidden > 1 && !runsSideways(_scroller);
    const double length = goesOn ? std::max(Shortest, seen.height * seen.height / whole) : 0,
                 part = goesOn ? std::clamp(getAntiAdaptY(-_content->y()) / hidden, 0.0, 1.0) : 0;
    const glm::dvec3 drawn{seen.height, std::round(part * (seen.height - length)), std::round(length)};
    if (drawn == _drawnIndicator) return;
    _drawnIndicator = drawn;
    _scrollIndicator->clear();
    if (length > 0) {
        const double x = seen.width - IndicatorWidth - _indicatorInset;
        _scrollIndicator->beginFill(0x0B0E10, 0.8);
        _scrollIndicator->rect(x, 0, IndicatorWidth, seen.height);
        _scrollIndicator->beginFill(0xC2B280);
        _scrollIndicator->rect(x, drawn.y, IndicatorWidth, drawn.z);
    }
    group2D()->add(_scrollIndicator);
}

// Fades out a row that is partly outside the list. The row is hidden while less than a third of it, and less
// than LongestGap, is inside. Complete rows are not faded.
void UIScrollBar2D::fadeEnds() {
    auto& fading = static_cast<FadingMask&>(*mask());
    const bool sideways = runsSideways(_scroller);
    const Box seen = fading.drawnBounds();
    const double start = sideways ? -_content->x() : -_content->y(),
                 end = start + (sideways ? getAdaptX(seen.width) : getAdaptY(seen.height));
    const auto fade = [&](double seen, double hidden, double longest, double& length, double& gap) {
        const double third = std::min((seen + hidden) / 3, LongestGap);
        // `gap` is the length that is hidden although it is inside the list: everything up to `third`. When
        // more of the row moves in, the gap shrinks to 0.
        gap = seen <= third ? seen : std::max(0.0, 3 * third - 2 * seen);
        length = std::min({0.7 * (seen - gap), hidden, longest});
    };
    const double unit = sideways ? getAntiAdaptX(1) : getAntiAdaptY(1);
    const glm::dvec2 first = unit * cutAt(start, *_content, sideways),
                     last = unit * cutAt(end, *_content, sideways);
    fading.sideways = sideways;
    // The faded part is short, so that text right next to the edge is readable.
    fade(first.y, first.x, 16, fading.start, fading.startGap);
    fade(last.x, last.y, 24, fading.end, fading.endGap);
}

namespace {

// Checks the children too, since a row's size doesn't include a text that has grown later.
bool reaches(const UIView& view, const Box& area) {
    if (!view.visible()) return false;
    if (!intersect(area, view.rect()).empty()) return true;
    const Box inside{area.x - view.x(), area.y - view.y(), area.width, area.height};
    return std::ranges::any_of(view.children(), [&](const auto& child) { return reaches(*child, inside); });
}

}  // namespace

// Hides rows that are far outside, so that the renderer needn't check them. The margin is for rows that draw
// beyond their own area.
void UIScrollBar2D::hideFarRows() {
    const double x = getAdaptX(100), y = getAdaptY(100);
    const Box near{-_content->x() - x, -_content->y() - y, width() + 2 * x, height() + 2 * y};
    for (const auto& row : _content->children())
        row->group2D()->visible = row->visible() && (row->rect().empty() || reaches(*row, near));
}

void UIScrollBar2D::screenAdapt(double ws, double hs) {
    _scroller.screenAdapt(ws, hs);
    UIViewContainer2D::screenAdapt(ws, hs);
}
