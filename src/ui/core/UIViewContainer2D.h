#pragma once
#include "ui/core/UIContainer.h"

// Holds native views only. As a screen, it adds itself to the window, below a modal view of a higher layer.
class UIViewContainer2D : public UIContainer {
public:
    // Dialogs don't change its `touchable`. Used for the tutorial's hand, which never takes touches.
    bool keepsTouchable = false;

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updateRect() override;
    void setTouchable(bool touchable) override;  // also for the native input of its children
    void setFromXml(const XmlElement& element) override;
    void display() override;
    void dismiss() override;
    void onloadResourcesCompleted() override;

protected:
    void moved() override { placeGroups(); }  // moves its children with it
};
