#pragma once
#include "ui/widgets/quads/UIScrollBarSprite.h"

// A scrollable row or column of sprites, for lists and for carousels, which can turn endlessly. `info` is
// "vertical" for a column. If code adds the items, the layout says isDynamic="true", and the code does this:
//
//     _list->addChild(entry);  // for each
//     _list->isDynamic = false;
//     _list->process();
class UIScrollBarView : public ScrollStrip<UIScrollBarSprite> {
public:
    static constexpr std::string_view MODE_VERTICAL = "vertical", MODE_HORIZONTAL = "horizontal";

    UIScrollBarView();

    const Items& views() const { return items(); }
    bool isDynamic = false;

    bool isHorizontal() const override { return info.empty() || info == MODE_HORIZONTAL; }
    bool isVertical() const override { return info == MODE_VERTICAL; }
    void setFromXml(const XmlElement& element) override;
    void process() override;

protected:
    double pagesFrom() const override { return isVertical() ? y() : 0; }

private:
    void onHorizontalLooped(UIEvent& event);
    void onVerticalLooped(UIEvent& event);
};
