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

// A thumb on a track, whose place is a share between 0 and 1. Its `info` says which way it lies.
class UISlider : public UIViewContainer {
public:
    static constexpr std::string_view MODE_VERTICAL = "vertical", MODE_HORIZONTAL = "horizontal";
    // The thumb's middle runs from one end to the other, or its edges stay inside.
    static constexpr std::string_view STYLE_CENTER = "center_style", STYLE_BORDER = "border_style";

    bool isVertical() const { return info == MODE_VERTICAL; }
    bool isHorizontal() const { return info == MODE_HORIZONTAL; }
    bool isCenterStyle() const { return _style == STYLE_CENTER; }
    bool isBorderStyle() const { return _style == STYLE_BORDER; }
    double percent() const;  // in hundredths
    void setPercent(double percent);

    Ref<UISliderButton> sliderButton;
    Ref<UISliderBar> sliderBar;

    UIView* hitTest(glm::dvec2 position) override;  // the thumb alone
    void setFromXml(const XmlElement& element) override;
    void process() override;

private:
    std::string _style{STYLE_CENTER};
};
