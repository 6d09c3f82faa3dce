#pragma once
#include "ui/core/UISprite.h"
#include "ui/widgets/quads/ScrollStrip.h"

// An item of a UIScrollBarView: a whole sprite. Its handler is called when it has come to the middle.
class UIScrollBarSprite : public UISprite {
public:
    Weak<ScrollStrip<UIScrollBarSprite>> scrollBar;
    int32_t atCenterHorizontalPageIndex = -1;  // the page on which it stands in the middle; -1: none
    std::string callbackFuncName;
    void setToCenter();
    void callback();

    void setFromXml(const XmlElement& element) override;
};
