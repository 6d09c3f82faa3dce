#pragma once
#include "runtime/display/Shape.h"
#include "ui/core/UIView.h"

// Clips the image that it lies in to a shape. A rectangle may open by its `value`, from one side or round its
// centre: bars and dials are made so. Sizes are the image's units.
class UIMask2D : public UIView {
public:
    static constexpr std::string_view RECT_MODE = "rect", CIRCLE_MODE = "circle", ELLIPSE_MODE = "ellipse",
                                      ROUNDRECT_MODE = "roundrect";
    static constexpr std::string_view VERTICAL_SUB_MODE = "vertical", HORIZONTAL_SUB_MODE = "horizontal",
                                      RADIAL_SUB_MODE = "radial";

    void createMask();  // anew, for what has changed
    const Ref<Shape>& mask() const { return _mask; }

    double value() const { return _value; }  // 0 to 1
    void setValue(double value);
    bool flipu() const { return _flipu; }  // from the right; round the centre: the other way
    bool flipv() const { return _flipv; }  // from below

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
