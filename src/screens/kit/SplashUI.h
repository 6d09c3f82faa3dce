#pragma once
#include "runtime/display/Display.h"
#include "ui/core/UIViewContainer2D.h"

// The developer's logo, shown while the game starts.
class SplashUI : public UIViewContainer2D {
public:
    SplashUI();
    void setIcon();
    void screenAdapt(double, double) override {}  // the logo keeps its size

private:
    void addVersion();
    Ref<ImageNode> _icon;
};
