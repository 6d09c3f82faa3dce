#pragma once
#include "runtime/display/Display.h"
#include "ui/core/UIViewContainer2D.h"

// The publisher's logo, the first screen on Android. There is a picture for each screen size, so the window's
// units are pixels while it is shown.
class PennarilSplashUI : public UIViewContainer2D {
public:
    PennarilSplashUI();
    void setIcon();
    void dispose() override;
    void screenAdapt(double, double) override {}  // it keeps its size

private:
    Ref<ImageNode> _icon;
};
