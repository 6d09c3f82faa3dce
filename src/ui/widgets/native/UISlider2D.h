#pragma once
#include "ui/widgets/native/UIButton2D.h"

class UISlider2D;

class UISliderBar2D : public UIViewContainer2D {};  // the track

// The thumb: follows the finger, and calls its handler when the finger is lifted.
class UISliderButton2D : public UIButton2D {
public:
    Weak<UISlider2D> slider;

protected:
    void touchMoved(const UITouch& touch) override;
};

// A thumb on a track, with a value from 0 to 1. Its `info` is the direction.
class UISlider2D : public UIViewContainer2D {
public:
    static constexpr std::string_view MODE_VERTICAL = "vertical", MODE_HORIZONTAL = "horizontal";

    bool isVertical() const { return info == MODE_VERTICAL; }
    bool isHorizontal() const { return info == MODE_HORIZONTAL; }
    double percent() const;  // 0 to 1, in steps of 0.01
    void setPercent(double percent);
    static double precisionfilter(double value, double precision = 0.01);

    Ref<UISliderButton2D> sliderButton;
    Ref<UISliderBar2D> sliderBar;

    UIView* hitTest(glm::dvec2 position) override;  // only the thumb can be touched
    void process() override;
};
