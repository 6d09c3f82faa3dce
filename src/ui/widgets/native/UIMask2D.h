#pragma once
#include "runtime/display/Shape.h"
#include "ui/core/UIView.h"

// Clips its parent image to a shape. A rectangle can also show only the share `value` of the image, from one
// side or clockwise around the centre, for progress bars and dials.
class UIMask2D : public UIView {
public:
    static constexpr std::string_view RECT_MODE = "rect", CIRCLE_MODE = "circle", ELLIPSE_MODE = "ellipse",
                                      ROUNDRECT_MODE = "roundrect";
    static constexpr std::string_view VERTICAL_SUB_MODE = "vertical", HORIZONTAL_SUB_MODE = "horizontal",
                                      RADIAL_SUB_MODE = "radial";

    void createMask();  // call it again when the size of the image has changed
    const Ref<Shape>& mask() const { return _mask; }

    double value() const { return _value; }  // 0 to 1
    void setValue(double value);
    // If true, the visible part starts at the right or, if radial, runs counterclockwise.
    bool flipu() const { return _flipu; }
    bool flipv() const { return _flipv; }  // if true, the visible part starts at the bottom

    void addToParent(UIView* parent) override;
    void updatePrimitive() override;
    void setFromXml(const XmlElement& element) override;
    Number number(std::string_view name) override;

private:
    void drawSector(glm::dvec2 size);

    std::string _mode, _subMode{HORIZONTAL_SUB_MODE};
    double _value = 1;
    bool _flipu = false, _flipv = false;
    double _maskRadius = 0, _maskEllipseWidth = 0, _maskEllipseHeight = 0;
    const Ref<Shape> _mask = make<Shape>();
};
