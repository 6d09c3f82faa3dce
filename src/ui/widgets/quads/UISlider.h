#pragma once
#include "ui/widgets/quads/UIButton.h"

class UISlider;

class UISliderBar : public UIViewContainer {};  // the track

// The thumb, which follows the finger.
class UISliderButton : public UIButton {
public:
    Weak<UISlider> slider;
    void callback() override;

protected:
    void touchMoved(const UITouch& touch) override;
};

// A thumb on a track, with a value from 0 to 1. Its `info` is the direction.
class UISlider : public UIViewContainer {
public:
    static constexpr std::string_view MODE_VERTICAL = "vertical", MODE_HORIZONTAL = "horizontal";
    // Either the thumb's centre moves from one end of the track to the other, or its edges stay within the
    // track.
    static constexpr std::string_view STYLE_CENTER = "center_style", STYLE_BORDER = "border_style";

    bool isVertical() const { return info == MODE_VERTICAL; }
    bool isHorizontal() const { return info == MODE_HORIZONTAL; }
    bool isCenterStyle() const { return _style == STYLE_CENTER; }
    bool isBorderStyle() const { return _style == STYLE_BORDER; }
    double percent() const;  // 0 to 1, in steps of 0.01
    void setPercent(double percent);

    Ref<UISliderButton> sliderButton;
    Ref<UISliderBar> sliderBar;

    UIView* hitTest(glm::dvec2 position) override;  // only the thumb can be touched
    void setFromXml(const XmlElement& element) override;
    void process() override;

private:
    std::string _style{STYLE_CENTER};
};
