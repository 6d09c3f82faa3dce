#pragma once
#include "ui/widgets/quads/UIScrollBarButton.h"

// A strip of buttons that scrolls horizontally.
class UIScrollBar : public ScrollStrip<UIScrollBarButton> {
public:
    UIScrollBar() : ScrollStrip(2) {}

    const Items& buttons() const { return items(); }
    int32_t pageCnt = 0;  // 0: as many as the buttons need

    bool isHorizontal() const override { return true; }
    bool isVertical() const override { return false; }
    void setFromXml(const XmlElement& element) override;
    void resized(double width, double height) override;

protected:
    void onTouch(UITouchEvent& event) override;
    int32_t pageCount(int32_t needed) const override { return pageCnt ? pageCnt : needed; }
    // The buttons and the page points are shifted to the right by the strip's own x().
    double pagesFrom() const override { return x(); }
    double pointsFrom() const override { return x(); }

private:
    void fitInterval();
    double _interval = 0;  // if not 0, showItemCnt is the strip's width divided by this, in layout units
};
