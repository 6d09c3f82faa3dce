#pragma once
#include "ui/core/UISprite.h"
#include "ui/widgets/quads/ScrollStrip.h"

// An item of a UIScrollBarView. Calls its handler when it reaches the centre.
class UIScrollBarSprite : public UISprite {
public:
    Weak<ScrollStrip<UIScrollBarSprite>> scrollBar;
    int32_t atCenterHorizontalPageIndex = -1;  // the page on which it is in the centre; -1: none
    std::string callbackFuncName;
    void setToCenter();
    void callback();

    void setFromXml(const XmlElement& element) override;
};
