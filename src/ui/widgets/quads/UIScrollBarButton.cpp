/*
 * Buttons that work with the strip that holds them. The plain one drops a click while the strip is
 * moving; the scroll variant uses a tap only to move itself to the centre.
 */
#include "ui/widgets/quads/UIScrollBarButton.h"

#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"

namespace {
const ViewType<UIScrollBarButton> scrollbarbutton{"scrollbarbutton"};
const ViewType<UIScrollBarScrollButton> scrollbarscrollbutton{"scrollbarscrollbutton"};
}  // namespace

void UIScrollBarButton::setFromXml(const XmlElement& element) {
    UIButton::setFromXml(element);
    rectContribute = false;
}

void UIScrollBarButton::setToCenter() {
    if (scrollBar) scrollBar->throwToPage(atCenterHorizontalPageIndex);
}

void UIScrollBarButton::callback() {
    setDefault();
    // A click counts only without a drag and with the strip at rest on its target page. A strip
    // without pages skips the second test.
    if (scrollBar && (scrollBar->dragHappened() || (!scrollBar->noPages && !scrollBar->isAtDestPage())))
        return;
    views().playSound(soundname);
    if (!callbackFuncName.empty()) operate(callbackFuncName);
}

void UIScrollBarScrollButton::callback() {
    views().playSound(soundname);
    if (!callbackFuncName.empty()) operate(callbackFuncName);
}

void UIScrollBarScrollButton::touchEnded() {
    if (scrollBar && !scrollBar->dragHappened()) setToCenter();
}
