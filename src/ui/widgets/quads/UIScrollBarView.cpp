/*
 * A strip of arbitrary views that can loop in one direction. The scroller reports each loop by an
 * event, and the handlers shift the coordinates of the items by one place, leaving their order in
 * the list as it is. The layout decides direction, looping and drag policy.
 */
#include "ui/widgets/quads/UIScrollBarView.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"

namespace {

const ViewType<UIScrollBarView> scrollbarview{"scrollbarview"};

// Moves each view to the place of the next one, and the last view to the first place. If `rounds` is
// negative, moves them the other way.
void rotate(const UIScrollBarView::Items& views, int32_t rounds, double (UIView::*get)() const,
            void (UIView::*set)(double)) {
    // All places are read before the first one is written. With 0, 100 and 200, a positive
    // `rounds` gives 100, 200 and 0, a negative one 200, 0 and 100. Only the sign counts, not the
    // amount.
    std::vector<double> places;
    for (const auto& view : views) places.push_back((*view.*get)());
    if (places.empty() || rounds == 0) return;
    std::ranges::rotate(places, rounds > 0 ? places.begin() + 1 : places.end() - 1);
    for (size_t i = 0; i < places.size(); ++i) (*views[i].*set)(places[i]);
}

}  // namespace

UIScrollBarView::UIScrollBarView() : ScrollStrip(1) {
    // Off until the layout is read, which turns on the direction in use.
    scroller().setHorizontalScrollPolicy(Scroller::SCROLL_POLICY_OFF);
    scroller().addEventListener(UIEvent::HORIZONTAL_LOOPED, this, &UIScrollBarView::onHorizontalLooped);
    scroller().addEventListener(UIEvent::VERTICAL_LOOPED, this, &UIScrollBarView::onVerticalLooped);
}

void UIScrollBarView::setFromXml(const XmlElement& element) {
    ScrollStrip::setFromXml(element);
    const auto says = [&](const char* name, std::string_view value) {
        return value == element.attribute(name).value();
    };
    isDynamic = says("isDynamic", "true");
    for (const auto& [name, param] :
         {std::pair("param1", &param1), {"param2", &param2}, {"param3", &param3}, {"param4", &param4}}) {
        // A missing or empty attribute keeps the current value.
        if (const std::string text = element.attribute(name).value(); !text.empty()) *param = text;
    }
    const bool looped = !says("looped", "false");
    // Looping is on unless the layout says "false", and only along one axis.
    scroller().setVerticalLooped(looped && isVertical());
    scroller().setHorizontalLooped(looped && !isVertical());
    // The player can drag the items even if all of them are visible.
    if (isHorizontal()) scroller().setHorizontalScrollPolicy(Scroller::SCROLL_POLICY_ON);
    if (isVertical()) scroller().setVerticalScrollPolicy(Scroller::SCROLL_POLICY_ON);
}

void UIScrollBarView::process() {
    // A dynamic strip gets just the container's processing, without the strip's own or the jump to
    // the first page.
    if (isDynamic) return UIViewContainer::process();
    ScrollStrip::process();
    scroller().setToPage(0, 0);
}

void UIScrollBarView::onHorizontalLooped(UIEvent& event) {
    // The event must carry exactly an int32_t, or the cast throws.
    rotate(views(), std::any_cast<int32_t>(event.data), &UIView::x, &UIView::setX);
}
void UIScrollBarView::onVerticalLooped(UIEvent& event) {
    rotate(views(), std::any_cast<int32_t>(event.data), &UIView::y, &UIView::setY);
}
