#pragma once
#include "ui/core/UIContainer.h"

// Holds only native views, which are drawn above the 3D scene. If used as a screen, it adds itself to the
// window, below a modal view of a higher layer.
class UIViewContainer2D : public UIContainer {
public:
    // If true, dialogs don't change `touchable` of this view. Used for the tutorial's hand, which never takes
    // touches.
    bool keepsTouchable = false;

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updateRect() override;
    void setTouchable(bool touchable) override;  // also changes the text fields inside this view
    void setFromXml(const XmlElement& element) override;
    void display() override;
    void dismiss() override;
    void onloadResourcesCompleted() override;

protected:
    void moved() override { placeGroups(); }  // moves the children, too
};
