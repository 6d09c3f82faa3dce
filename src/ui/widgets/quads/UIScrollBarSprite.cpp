/*
 * Ties a sprite to its page in a strip: setToCenter() scrolls there, and callback() runs the
 * handler named in the layout.
 */
#include "ui/widgets/quads/UIScrollBarSprite.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"

namespace {
const ViewType<UIScrollBarSprite> scrollbarsprite{"scrollbarsprite"};
}

void UIScrollBarSprite::setFromXml(const XmlElement& element) {
    UISprite::setFromXml(element);
    callbackFuncName = element.attribute("callback").value();
}

void UIScrollBarSprite::setToCenter() {
    // An item outside a strip has nothing to scroll.
    if (scrollBar) scrollBar->throwToPage(atCenterHorizontalPageIndex);
}

void UIScrollBarSprite::callback() {
    if (!callbackFuncName.empty()) operate(callbackFuncName);
}
