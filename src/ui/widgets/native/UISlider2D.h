#pragma once
#include "ui/widgets/native/UIButton2D.h"

class UISlider2D;

class UISliderBar2D : public UIViewContainer2D {};  // the track

// The thumb: it follows the finger, and calls its handler when that lifts.
class UISliderButton2D : public UIButton2D {
public:
    Weak<UISlider2D> slider;

protected:
    void touchMoved(const UITouch& touch) override;
};

// A thumb on a track, whose place is a share between 0 and 1. Its `info` says which way it lies.
class UISlider2D : public UIViewContainer2D {
public:
    static constexpr std::string_view MODE_VERTICAL = "vertical", MODE_HORIZONTAL = "horizontal";

    bool isVertical() const { return info == MODE_VERTICAL; }
    bool isHorizontal() const { return info == MODE_HORIZONTAL; }
    double percent() const;  // in hundredths
    void setPercent(double percent);
    static double precisionfilter(double value, double precision = 0.01);

    Ref<UISliderButton2D> sliderButton;
    Ref<UISliderBar2D> sliderBar;

    UIView* hitTest(glm::dvec2 position) override;  // the thumb alone
    void process() override;
};
