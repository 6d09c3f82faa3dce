#pragma once
#include "ui/widgets/quads/ScrollStrip.h"
#include "ui/widgets/quads/UIButton.h"

// A button of a UIScrollBar. Dragging the strip doesn't click it.
class UIScrollBarButton : public UIButton {
public:
    Weak<ScrollStrip<UIScrollBarButton>> scrollBar;
    int32_t atCenterHorizontalPageIndex = -1;  // the page on which it is in the centre; -1: none
    void setToCenter();
    void callback() override;

    void setFromXml(const XmlElement& element) override;

protected:
    Box heldArea() const override { return absRect(); }
};

// Calls its handler when it reaches the centre. A tap moves it there.
class UIScrollBarScrollButton : public UIScrollBarButton {
public:
    void callback() override;

protected:
    void touchEnded() override;
};
