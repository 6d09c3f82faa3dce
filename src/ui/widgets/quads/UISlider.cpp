/*
 * Moves a thumb along a track and turns its place into a value from 0 to 1. process() finds the
 * thumb and the bar among the children and puts the thumb at 0; before that, setPercent() does
 * nothing and percent() returns 0. The value isn't stored anywhere: dragging and setPercent() move
 * the thumb, and percent() computes the value from its position.
 */
#include "ui/widgets/quads/UISlider.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UITouch.h"
#include "ui/widgets/native/UISlider2D.h"

namespace {

const ViewType<UISlider> slider{"slider"};
const ViewType<UISliderBar> sliderbar{"sliderbar"};
const ViewType<UISliderButton> sliderbutton{"sliderbutton"};

}  // namespace

void UISliderButton::callback() {
    setDefault();
    views().playSound(soundname);
}

void UISliderButton::touchMoved(const UITouch& touch) {
    if (!slider) return;
    const glm::dvec2 least = slider->isCenterStyle() ? glm::dvec2(width(), height()) / -2. : glm::dvec2(0);
    // With a slider 200 wide and a thumb 40 wide, x runs from -20 to 180 in the centre style,
    // which takes the centre from 0 to 200. Otherwise x runs from 0 to 160.
    const glm::dvec2 most = glm::dvec2(slider->width() - width(), slider->height() - height()) - least;
    const glm::dvec2 to = glm::max(glm::min(position() + touch.moveDelta(), most), least);
    if (slider->isHorizontal()) setX(to.x);
    if (slider->isVertical()) setY(to.y);
}

void UISlider::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    if (const std::string style = element.attribute("style").value(); !style.empty()) _style = style;
}

void UISlider::process() {
    UIViewContainer::process();
    for (const auto& child : children()) {
        if (const auto button = std::dynamic_pointer_cast<UISliderButton>(child)) {
            sliderButton = button;
            button->slider = this;
        }
        if (const auto bar = std::dynamic_pointer_cast<UISliderBar>(child)) sliderBar = bar;
    }
    setPercent(0);
}

UIView* UISlider::hitTest(glm::dvec2 position) {
    // The thumb expects a position relative to the slider.
    return sliderButton ? sliderButton->hitTest(position - this->position()) : nullptr;
}

double UISlider::percent() const {
    if (!sliderButton) return 0;
    const UIView& button = *sliderButton;
    const double length = isHorizontal() ? width() : height();
    const double thumb = isHorizontal() ? button.width() : button.height();
    const double place = isHorizontal() ? button.x() : button.y();
    if (isCenterStyle()) return UISlider2D::precisionfilter((place + thumb / 2) / length);
    // A thumb that fills the track can't move, so the value is 0 instead of a division by zero.
    return length > thumb ? UISlider2D::precisionfilter(place / (length - thumb)) : 0;
}

void UISlider::setPercent(double percent) {
    if (!sliderButton || !sliderBar) return;
    UIView& button = *sliderButton;
    const double share = UISlider2D::precisionfilter(percent);
    isHorizontal() ? button.setCenterY(sliderBar->centerY()) : button.setCenterX(sliderBar->centerX());
    if (isCenterStyle())
        isHorizontal() ? button.setCenterX(width() * share) : button.setCenterY(height() * share);
    if (isBorderStyle())
        isHorizontal() ? button.setX((width() - button.width()) * share)
                       : button.setY((height() - button.height()) * share);
}
