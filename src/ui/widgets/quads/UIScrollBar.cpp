#include "ui/widgets/quads/UIScrollBar.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchEvent.h"

namespace {
const ViewType<UIScrollBar> scrollbar{"scrollbar"};
}

void UIScrollBar::setFromXml(const XmlElement& element) {
    ScrollStrip::setFromXml(element);
    _interval = element.attribute("interval").as_double();
    fitInterval();
}

void UIScrollBar::fitInterval() {
    if (_interval > 0) showItemCnt = std::max(std::trunc(getAntiAdaptX(width()) / _interval), 1.0);
}

void UIScrollBar::resized(double width, double height) {
    if (_interval > 0) {
        fitInterval();
        finishAddButtons();
    }
    ScrollStrip::resized(width, height);
}

// If a drag is cancelled, scrolls back to the item that was in the centre before the drag.
void UIScrollBar::onTouch(UITouchEvent& event) {
    const bool taken = isPressed() && event.getTouch(this, UITouchPhase::DEACTIVED);
    ScrollStrip::onTouch(event);
    if (taken && _selected) _selected->setToCenter();
}
