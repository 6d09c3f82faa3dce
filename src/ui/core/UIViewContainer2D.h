#pragma once
#include "ui/core/UIContainer.h"

// Holds native views only. A screen of this kind shows itself on the window, below a higher modal one.
class UIViewContainer2D : public UIContainer {
public:
    // The window does not switch its touches on and off with the dialogs: the tutorial's hand never takes
    // any.
    bool keepsTouchable = false;

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updateRect() override;
    void setTouchable(bool touchable) override;  // the native input of all it holds, too
    void setFromXml(const XmlElement& element) override;
    void display() override;
    void dismiss() override;
    void onloadResourcesCompleted() override;

protected:
    void moved() override { placeGroups(); }  // all it holds moves along
};
