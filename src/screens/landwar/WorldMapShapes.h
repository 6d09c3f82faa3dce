#pragma once
#include "data/Rows.h"
#include "screens/landwar/UISvgParser.h"
#include "ui/core/UIViewContainer2D.h"

class Shape;
class UITouchEvent;
struct DB_LAND_ZONE;
struct LandWarLandInfo;

// An outline on the world map. It reacts to touches on its whole area, filled or not, but not beside it.
class SvgSprite : public UIViewContainer2D {
public:
    explicit SvgSprite(SvgDrawerInfo outline);

    Callback<> onClick;  // also called at the end of a drag
    // The text on the outline, or null. The map keeps all labels in a layer above all outlines.
    Ref<UIView> label;

    // Draws the outline, and places the label at its centre. `scale` is the number of layout units for each
    // unit of the outline's coordinates.
    void draw(double scale, uint32_t fill, double fillAlpha, uint32_t lineColor, double lineWidth);
    glm::dvec2 centerPoint() const { return _svgDrawerInfo.center_point * _drawnScale; }  // in layout units
    const Shape& map() const { return *_map; }

    UIView* hitTest(glm::dvec2 position) override;
    const UIView* face() const override { return label ? label.get() : this; }

protected:
    double _labelLift = 0;  // how far the label is above the centre, in layout units

private:
    void onTouch(UITouchEvent& event);

    const SvgDrawerInfo _svgDrawerInfo;
    const Ref<Shape> _map;
    double _drawnScale = 1;
};

// A zone of the war, or an island that belongs to one. The label of a zone shows the stage and the legion
// that holds most of its lands.
class Zone : public SvgSprite {
public:
    Zone(const SvgDrawerInfo& outline, Row<DB_LAND_ZONE> zone);

    void showLeader();

    const Row<DB_LAND_ZONE> zone_info;
    const uint32_t outLineColor;
};

// A land, labelled with its name and its owner's badge.
class Land : public SvgSprite {
public:
    Land(const SvgDrawerInfo& outline, Ref<LandWarLandInfo> land);

    void showOwner(UIViewContainer2D& labels);  // replaces the label

    const Ref<LandWarLandInfo> land_info;
};
