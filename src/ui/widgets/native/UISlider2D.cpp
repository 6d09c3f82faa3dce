/*
 * Keeps the slider's value in the position of its thumb and nowhere else: percent() reads it from
 * the thumb's centre, and setPercent() moves that centre. process() has to find the thumb and the
 * track among the children first; until then the value reads as 0 and can't be set.
 */
#include "ui/widgets/native/UISlider2D.h"

#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouch.h"

namespace {
const ViewType<UISlider2D> slider2d{"slider2d"};
const ViewType<UISliderBar2D> sliderbar2d{"sliderbar2d"};
const ViewType<UISliderButton2D> sliderbutton2d{"sliderbutton2d"};
}  // namespace

void UISliderButton2D::touchMoved(const UITouch& touch) {
    if (!slider) return;
    const glm::dvec2 to = centerPos() + touch.moveDelta();
    // The centre of the thumb may reach both ends of the slider, so half of the thumb can stick
    // out there.
    if (slider->isHorizontal()) setCenterX(std::clamp(to.x, 0.0, slider->width()));
    if (slider->isVertical()) setCenterY(std::clamp(to.y, 0.0, slider->height()));
}

void UISlider2D::process() {
    UIViewContainer2D::process();
    for (const auto& child : children()) {
        if (const auto button = std::dynamic_pointer_cast<UISliderButton2D>(child)) {
            sliderButton = button;
            button->slider = this;
        }
        if (const auto bar = std::dynamic_pointer_cast<UISliderBar2D>(child)) sliderBar = bar;
    }
    setPercent(0);
}

UIView* UISlider2D::hitTest(glm::dvec2 position) {
    // The thumb expects a position relative to the slider, so the slider's own position is taken
    // off.
    return sliderButton ? sliderButton->hitTest(position - this->position()) : nullptr;
}

double UISlider2D::precisionfilter(double value, double precision) {
    // Adding half a step makes the cut round to the nearest step: 0.237 becomes 24.2 steps, then
    // 24, then 0.24.
    return std::trunc((value + precision / 2) / precision) * precision;
}

double UISlider2D::percent() const {
    if (!sliderButton) return 0;
    return precisionfilter(isHorizontal() ? sliderButton->centerX() / width()
                                          : sliderButton->centerY() / height());
}

void UISlider2D::setPercent(double percent) {
    if (!sliderButton || !sliderBar) return;
    const double share = precisionfilter(percent);
    const glm::dvec2 middle = sliderBar->centerPos();
    sliderButton->setCenterPos(isHorizontal() ? glm::dvec2{sliderBar->width() * share, middle.y}
                                              : glm::dvec2{middle.x, sliderBar->height() * share});
}
