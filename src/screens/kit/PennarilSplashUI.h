#pragma once
#include "runtime/display/Display.h"
#include "ui/core/UIViewContainer2D.h"

// The publisher's picture, which comes first on Android. There is one for each size of screen, so while it is
// up a unit of the window is a pixel.
class PennarilSplashUI : public UIViewContainer2D {
public:
    PennarilSplashUI();
    void setIcon();
    void dispose() override;
    void screenAdapt(double, double) override {}  // it keeps its size

private:
    Ref<ImageNode> _icon;
};
