#pragma once
#include "data/Rows.h"
#include "screens/landwar/UISvgParser.h"
#include "ui/core/UIViewContainer2D.h"

class Shape;
class UITouchEvent;
struct DB_LAND_ZONE;
struct LandWarLandInfo;

// An outline of the world map. It takes the touches on all its area, filled or not, and on nothing else.
class SvgSprite : public UIViewContainer2D {
public:
    explicit SvgSprite(SvgDrawerInfo outline);

    Callback<> onClick;  // also at the end of a drag
    // What is written on it, or null. The map keeps all labels in a layer above all outlines.
    Ref<UIView> label;

    // Puts its label on its centre as well. `scale` is the units for one of the outline's own.
    void draw(double scale, uint32_t fill, double fillAlpha, uint32_t lineColor, double lineWidth);
    glm::dvec2 centerPoint() const { return _svgDrawerInfo.center_point * _drawnScale; }  // units
    const Shape& map() const { return *_map; }

    UIView* hitTest(glm::dvec2 position) override;
    const UIView* face() const override { return label ? label.get() : this; }

protected:
    double _labelLift = 0;  // units

private:
    void onTouch(UITouchEvent& event);

    const SvgDrawerInfo _svgDrawerInfo;
    const Ref<Shape> _map;
    double _drawnScale = 1;
};

// A zone of the war, or an island of it. Its label tells the stage and the legion that holds most of it.
class Zone : public SvgSprite {
public:
    Zone(const SvgDrawerInfo& outline, Row<DB_LAND_ZONE> zone);

    void showLeader();

    const Row<DB_LAND_ZONE> zone_info;
    const uint32_t outLineColor;
};

// A land. Its label has its name and its owner's badge.
class Land : public SvgSprite {
public:
    Land(const SvgDrawerInfo& outline, Ref<LandWarLandInfo> land);

    void showOwner(UIViewContainer2D& labels);  // by another label

    const Ref<LandWarLandInfo> land_info;
};
