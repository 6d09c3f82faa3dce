/*
 * Clips a UIImage2D by drawing a shape and setting it as the mask of the image's sprite.
 * setFromXml() reads the shape's settings and draws it, addToParent() attaches it, and
 * updatePrimitive() keeps it at the view's position. Changes of the value go through setValue(),
 * which draws the shape again with createMask().
 */
#include "ui/widgets/native/UIMask2D.h"

#include <glm/gtc/constants.hpp>

#include "runtime/base/Xml.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/native/UIImage2D.h"

namespace {
const ViewType<UIMask2D> mask2d{"mask2d"};
}

void UIMask2D::createMask() {
    // A mask without a width or height is as wide or high as its image.
    const auto length = [](double own, double image) { return own ? own : image; };
    // The shape is drawn in layout units, so the adapted sizes are converted back. Without a size
    // of its own or a parent, the length is 0.
    const glm::dvec2 size{getAntiAdaptX(length(width(), parent() ? parent()->width() : 0)),
                          getAntiAdaptY(length(height(), parent() ? parent()->height() : 0))};
    const bool known =
        _mode == CIRCLE_MODE || _mode == ELLIPSE_MODE || _mode == ROUNDRECT_MODE || _mode == RECT_MODE;
    QXUtility::ReleaseAssert(known, "[UIMask2D][setFromXml] UIMask2D can not has't mode!");
    _mask->clear();
    _mask->beginFill(0);
    if (_mode == CIRCLE_MODE) {
        // The radius comes from the layout alone and doesn't follow the size of the mask.
        _mask->circle(size.x / 2, size.y / 2, _maskRadius);
    } else if (_mode == ELLIPSE_MODE) {
        _mask->ellipse(0, 0, size.x, size.y);
    } else if (_mode == ROUNDRECT_MODE) {
        // For elliptical corners, draws a shape with round corners and stretches it vertically.
        const bool round = _maskEllipseWidth > 0 && _maskEllipseHeight > 0;
        // With corners 20 wide and 10 high on a mask of 100 by 60, the scale is 0.5: a shape 120
        // high with a radius of 10 is drawn, and appears 60 high with corners reaching 10 across
        // and 5 down. If either corner size is missing, the corners are square.
        _mask->scaleY = round ? _maskEllipseHeight / _maskEllipseWidth : 1;
        _mask->roundRect(0, 0, size.x, size.y / _mask->scaleY, round ? _maskEllipseWidth / 2 : 0);
    } else if (_subMode == HORIZONTAL_SUB_MODE) {
        // At a width of 200 and a value of 0.25, the visible part is 50 wide and starts at 0, or
        // at 150 if flipped.
        _mask->rect(_flipu ? size.x * (1 - _value) : 0, 0, size.x * _value, size.y);
    } else if (_subMode == VERTICAL_SUB_MODE) {
        _mask->rect(0, _flipv ? size.y * (1 - _value) : 0, size.x, size.y * _value);
    } else if (_subMode == RADIAL_SUB_MODE) {
        drawSector(size);
    }
    _mask->endFill();
}

// Draws the sector clockwise from the top, up to the edges of the rectangle.
void UIMask2D::drawSector(glm::dvec2 size) {
    const double turn = 2 * glm::pi<double>(), end = _value * turn;
    const glm::dvec2 middle = size / 2.0;
    // The angle between straight up and the upper right corner, 45 degrees for a square. The other
    // corners follow by symmetry.
    const double corner = std::atan2(size.x, size.y);
    std::vector<glm::dvec2> points{middle, {middle.x, 0}};
    const std::pair<double, glm::dvec2> corners[]{{corner, {size.x, 0}},
                                                  {turn / 2 - corner, size},
                                                  {turn / 2 + corner, {0, size.y}},
                                                  {turn - corner, {0, 0}}};
    // The corners must be in clockwise order for the outline. On a square of 100 with a value of
    // 0.5, the end is at 180 degrees, so the two right corners are added and the last point is the
    // middle of the bottom edge.
    for (const auto& [angle, point] : corners) {
        if (angle < end) points.push_back(point);
    }
    // The cosine is negated because y grows downwards.
    const glm::dvec2 ray{std::sin(end), -std::cos(end)};
    // The nearer edge ends the ray. If the ray is parallel to one pair of edges, that quotient is
    // huge or infinite and the other one wins.
    const double length = std::min(middle.x / std::abs(ray.x), middle.y / std::abs(ray.y));
    points.push_back(middle + ray * length);
    for (glm::dvec2& point : points) {
        // One flip reverses the direction, while both together run clockwise from the bottom.
        if (_flipu) point.x = size.x - point.x;
        if (_flipv) point.y = size.y - point.y;
    }
    _mask->polygon(points);
}

void UIMask2D::setValue(double value) {
    value = std::clamp(value, 0.0, 1.0);
    // Compares the clamped value, so going from 1 to 1.2 draws nothing.
    if (std::exchange(_value, value) != value) createMask();
}

TweenTarget::Number UIMask2D::number(std::string_view name) {
    // A tween sets the value through setValue(), so the shape is redrawn as it runs.
    if (name == "value") return {[this] { return _value; }, [this](double value) { setValue(value); }};
    return UIView::number(name);
}

void UIMask2D::addToParent(UIView* parent) {
    UIView::addToParent(parent);
    const auto* image = dynamic_cast<UIImage2D*>(parent);
    QXUtility::ReleaseAssert(image, "[UIMask2D][addToParent] UIMask2D parent is not UIImage2D!");
    image->sprite()->setMask(_mask);
    // The shape is also a child of the sprite, so its position is relative to the image.
    image->sprite()->add(_mask);
}

void UIMask2D::updatePrimitive() {
    UIView::updatePrimitive();
    _mask->x = getAntiAdaptX(x());
    _mask->y = getAntiAdaptY(y());
}

void UIMask2D::setFromXml(const XmlElement& element) {
    UIView::setFromXml(element);
    _flipu = std::string_view(element.attribute("flipu").value()) == "true";
    _flipv = std::string_view(element.attribute("flipv").value()) == "true";
    _mode = element.attribute("mode").value();
    // Without this attribute the sub mode stays as it is, at first horizontal.
    if (const std::string subMode = element.attribute("subMode").value(); !subMode.empty())
        _subMode = subMode;
    _maskRadius = element.attribute("radius").as_double();
    _maskEllipseWidth = element.attribute("ellipseWidth").as_double();
    _maskEllipseHeight = element.attribute("ellipseHeight").as_double();
    // A missing value means 1, the whole rectangle.
    _value = std::clamp(element.attribute("value").as_double(1), 0.0, 1.0);
    createMask();
}
