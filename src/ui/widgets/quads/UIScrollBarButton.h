#pragma once
#include "ui/widgets/quads/ScrollStrip.h"
#include "ui/widgets/quads/UIButton.h"

// A button of a UIScrollBar. Whoever drags the strip clicks none.
class UIScrollBarButton : public UIButton {
public:
    Weak<ScrollStrip<UIScrollBarButton>> scrollBar;
    int32_t atCenterHorizontalPageIndex = -1;  // the page on which it stands in the middle; -1: none
    void setToCenter();
    void callback() override;

    void setFromXml(const XmlElement& element) override;

protected:
    Box heldArea() const override { return absRect(); }
};

// One whose handler is called when it has come to the middle. A tap brings it there.
class UIScrollBarScrollButton : public UIScrollBarButton {
public:
    void callback() override;

protected:
    void touchEnded() override;
};
