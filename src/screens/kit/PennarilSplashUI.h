#pragma once
#include "runtime/display/Display.h"
#include "ui/core/UIViewContainer2D.h"

// The publisher's logo, the first screen on Android. There is a picture for each screen size, so the window
// isn't scaled while the logo is shown.
class PennarilSplashUI : public UIViewContainer2D {
public:
    PennarilSplashUI();
    void setIcon();
    void dispose() override;
    void screenAdapt(double, double) override {}  // the logo keeps its size

private:
    Ref<ImageNode> _icon;
};
