/*
 * Turns outlines into touchable map shapes and builds the texts that belong to them. The map draws
 * a shape again whenever its scale, colour or selection changes; `draw` remembers the scale, sizes
 * the view to the outline and places the label by the same coordinates. Labels are separate views
 * that the map keeps in other layers, so a shape positions its label without being its parent. The
 * label of a zone updates its stage by itself, while its leading legion and the badge of a land
 * change only when the map calls `showLeader` or `showOwner`.
 */
#include "screens/landwar/WorldMapShapes.h"

#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/Labels.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/WarStageLine.h"
#include "screens/landwar/LandWarHelpers.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

LTPieces words(const std::string& text, const char* color) {
    return LT(text, "T20", {color, "ALIGN_CENTER"});
}

// Parses a colour such as "163,209,25".
uint32_t colorOf(std::string_view components) {
    // Shifts the sum up by one byte for each component, first component highest: "163,209,25"
    // gives 163, then 41937, then 10735897, which is 0xA3D119.
    uint32_t color = 0;
    for (const std::string& component : split(components, ','))
        color = color * 256 + toU32(toNumber(component));
    return color;
}

class ZoneLabel : public UIViewContainer2D {
public:
    static constexpr double HEIGHT = 49, AUCTION_HEIGHT = 99;
    static const ScreenLayout Layout;

    explicit ZoneLabel(const DB_LAND_ZONE& zone) : _zone_id(zone.zone_id) {
        setName("zone_" + std::string(zone.zone_name));
        // Fills the view fields through the bindings of `Layout`, so it has to run before
        // `showLeader`, which uses them.
        Layout.build(*this);
        showLeader();
    }

    // Looks up this zone's entry in the list of leading legions. Without an entry the whole army
    // part is hidden and its old contents stay as they were.
    void showLeader() {
        const auto& leaders = landWar().landInfoXmo()->land_own_toplist;
        const auto top =
            std::ranges::find(leaders, _zone_id, [](const auto& legion) { return legion->zone_id; });
        _army->setVisible(top != leaders.end());
        if (top == leaders.end()) return;
        const auto& army = **top;
        showBadge(*_army_icon, army.new_army_icon, "50", army.army_id);
        _famous->setVisible(HallOfFame::current().isHOFArmy(army.army_id));
        showLegionName(*_army_text, army.army_id, army.army_name, 3);
    }

private:
    void refresh() override {
        const LandWarManager& war = landWar();
        const LandWarStageInfo* stage = war.getZoneStage(_zone_id);
        // The zone label grows from 49 to 99 units only during the auction, and only for a zone
        // that is next in the knockout. Without a stage, `stage` is null and the test stops there,
        // so `stage->nextKnockTime` below is read only when it exists.
        const bool announces =
            stage && stage->xmo->stage == LAND_WAR_STAGE_TYPE::AUCTION && war.isNextKnockoutZone(_zone_id);
        const double height = announces ? AUCTION_HEIGHT : HEIGHT;
        if (_background->xmlHeight() != height) _background->setXmlHeight(height);
        _next->setVisible(announces);
        if (announces) {
            _next_name->setText(words(bracketed("TW_MODE_3X3"), "#a9fa0e"));
            _next_time->setText(
                joined({words(LTString("EVENT_ENTRANCE_COMING"), "#fff1c9"),
                        words(Labels::getShowTimeString(stage->nextKnockTime), "COLOR_WHITE_1")}));
        }

        const auto line = stage ? std::optional(WarStageLine(*stage)) : std::nullopt;
        // False both without a stage and for a closed one, so the code that depends on it may
        // dereference `line`.
        const bool counts = line && !line->closed;
        _time_text->setVisible(counts);
        // With a countdown the name stands directly above the time; otherwise it is centred on the
        // time's upper edge. For a time at y 30 and a name 20 high, y is 10 or 20.
        _name_text->setY(_time_text->y() - _name_text->height() / (counts ? 1 : 2));
        if (!line) return _name_text->setText(words(zoneName(_zone_id), "#fff1c9"));
        _name_text->setText(joined(
            {words(zoneName(_zone_id) + " -", "#fff1c9"),
             words(bracketed(counts ? WarStageLine::shortNameOf(line->stage) : "LANDWAR_DESC_NOTOPENYET"),
                   "#f39651")}));
        if (counts)
            _time_text->setText(
                joined({words(LTString(line->timeKey), "#fff1c9"), words(line->time(), "COLOR_WHITE_1")}));
    }

    const uint32_t _zone_id;
    Ref<UIImage2D> _background;
    Ref<UIText> _name_text, _time_text, _next_name, _next_time, _army_text;
    Ref<UIView> _next, _army, _famous;
    Ref<UILegionIcon> _army_icon;
};
const ScreenLayout ZoneLabel::Layout{LayoutName{"world_map"}.row("zone_label"),
                                     {{"bg", &ZoneLabel::_background},
                                      {"name", &ZoneLabel::_name_text},
                                      {"time", &ZoneLabel::_time_text},
                                      {"next_stage", &ZoneLabel::_next},
                                      {"next_stage_name", &ZoneLabel::_next_name},
                                      {"next_stage_time", &ZoneLabel::_next_time},
                                      {"army", &ZoneLabel::_army},
                                      {"army_famous", &ZoneLabel::_famous},
                                      {"army_icon", &ZoneLabel::_army_icon},
                                      {"army_name", &ZoneLabel::_army_text}}};

const ScreenLayout LandLabel{LayoutName{"world_map"}.row("land_label"), {}};

// Builds a new label from the current owner. It has no position on the map until `SvgSprite::draw`
// centres it on the outline.
Ref<UIView> labelOf(const LandWarLandInfo& land) {
    const auto label = LandLabel.make("land_" + std::string(land.land_db->land_name));
    const auto name = label->find<UIText>("name");
    name->show(landName(land) + "(" +
               LTString("LANDWAR_LANDRANK_ABB_" + std::to_string(land.land_db->type_id)) + ")");
    // A land without an owner has no badge to show, so its name moves to the vertical middle. This
    // comes before the plate is placed, because the plate follows the name's centre.
    if (ownerOf(land))
        showBadge(*label->find<UILegionIcon>("army_icon"), land.land_xmo->army_icon, "30", ownerOf(land));
    else
        name->setCenterY(label->height() / 2);
    const auto plate = label->find<UIImage2D>("name_plate");
    // Leaves 18 units of plate on both sides of the text once the plate is centred on it.
    plate->setXmlWidth(name->textWidth() + 36);
    plate->setCenterPos(name->centerPos());
    return label;
}

// Shrinks an outline by `by`, so that a line along it doesn't cover the neighbours.
std::vector<double> shrunkOutline(const std::vector<double>& outline, double by) {
    const size_t count = outline.size() / 2;
    const auto at = [&](size_t i) { return glm::dvec2(outline[2 * i], outline[2 * i + 1]); };
    // Returns the direction from a point to the next one at another position.
    const auto directionFrom = [&](size_t i, size_t step) {
        // A step of `count - 1` walks backwards because of the modulo. Points at the same position
        // are skipped, such as a last point that repeats the first, since a zero vector can't be
        // normalized. The result is zero if all points coincide.
        for (size_t j = (i + step) % count; j != i; j = (j + step) % count)
            if (at(j) != at(i)) return glm::normalize(at(j) - at(i));
        return glm::dvec2(0);
    };
    // Sums up twice the signed area. Only its sign matters: it tells in which direction the
    // outline runs, and so on which side the interior lies.
    double area = 0;
    for (size_t i = 0; i < count; ++i) {
        const glm::dvec2 a = at(i), b = at((i + 1) % count);
        area += a.x * b.y - a.y * b.x;
    }
    std::vector<double> inner;
    for (size_t i = 0; i < count; ++i) {
        const glm::dvec2 before = -directionFrom(i, count - 1), after = directionFrom(i, 1),
                         along = before + after;
        // Moves the corner so that both of its edges shift by the same distance. For `before`
        // (1,0) and `after` (0,1) this is (-1,1), so with `by` 2 the corner (10,0) of a square
        // goes to (8,2). The lower limit of 0.6 keeps sharp corners from shooting far away: the
        // shift stays below 1.83 times `by`.
        const glm::dvec2 in = glm::dvec2(-along.y, along.x) / std::max(1 + glm::dot(before, after), 0.6);
        const glm::dvec2 p = at(i) + (area > 0 ? by : -by) * in;
        inner.insert(inner.end(), {p.x, p.y});
    }
    // Holds one point for each point of the input, in the same order, so the outline's unchanged
    // commands still fit.
    return inner;
}

}  // namespace

SvgSprite::SvgSprite(SvgDrawerInfo outline) : _svgDrawerInfo(std::move(outline)), _map(make<Shape>()) {
    // Reads the id from the field, because the parameter has been moved from.
    setName("svg_" + _svgDrawerInfo.id);
    rectContribute = false;
    group2D()->add(_map);
    addEventListener(UITouchEvent::TOUCH, this, &SvgSprite::onTouch);
}

void SvgSprite::draw(double scale, uint32_t fill, double fillAlpha, uint32_t lineColor, double lineWidth) {
    _drawnScale = scale;
    // Scales a fresh copy each time, so that repeated drawing doesn't multiply the scales.
    std::vector<double> scaled = _svgDrawerInfo.pathData;
    for (double& coordinate : scaled) coordinate *= scale;
    _map->clear();
    _map->beginFill(fill, fillAlpha);
    _map->line(lineWidth, lineColor);
    _map->path(_svgDrawerInfo.commands, scaled);
    _map->endFill();
    // A band along the border shows the owner more clearly where neighbours meet.
    if (fill && fillAlpha > 0) {
        constexpr double Band = 7;
        // The border reaches half its width inwards, and the band begins there. With a border of 2
        // the band's middle is 4.5 inside the outline, and it covers the units from 1 to 8.
        _map->line(Band, fill);
        _map->path(_svgDrawerInfo.commands, shrunkOutline(scaled, (lineWidth + Band) / 2));
    }

    // Moves the view's origin to the corner of the outline's bounding box. The drawing is shifted back by the
    // same distance, so it stays in its place on the map.
    const Box box = _map->drawnBounds();
    _map->x = -box.x;
    _map->y = -box.y;
    initRect({getAdaptX(box.x), getAdaptY(box.y), getAdaptX(box.width), getAdaptY(box.height)}, true);
    // The label lies in another layer, so this is right only while that layer has the same origin
    // as the layer of the outlines.
    if (label) label->setCenterPos((centerPoint() - glm::dvec2(0, _labelLift)) * screenAdaptRatio());
}

UIView* SvgSprite::hitTest(glm::dvec2 position) {
    // Tests the rectangle first and then the exact outline, which is in layout units, hence the
    // division. Neighbours' rectangles overlap, so the rectangle alone would pick the wrong shape.
    return UIView::hitTest(position) && _map->hit(position / screenAdaptRatio()) ? this : nullptr;
}

void SvgSprite::onTouch(UITouchEvent& event) {
    if (event.getTouch(this, UITouchPhase::ENDED)) onClick();
}

// The colour is read from `zone_info`, which is declared before `outLineColor` and therefore
// already set, while the parameter has been moved from.
Zone::Zone(const SvgDrawerInfo& outline, Row<DB_LAND_ZONE> zone)
    : SvgSprite(outline), zone_info(std::move(zone)), outLineColor(colorOf(zone_info->outline)) {
    if (outline.id.find("_SMALL") == std::string::npos) label = make<ZoneLabel>(*zone_info);
    if (zone_info->zone_id == 3) _labelLift = 25;
}

void Zone::showLeader() {
    // The cast relies on `label` still being the `ZoneLabel` from the constructor. Outlines with
    // "_SMALL" in their id have none.
    if (label) static_cast<ZoneLabel&>(*label).showLeader();
}

Land::Land(const SvgDrawerInfo& outline, Ref<LandWarLandInfo> land)
    : SvgSprite(outline), land_info(std::move(land)) {
    label = labelOf(*land_info);
}

// The caller has to draw the land afterwards, because the new label isn't placed yet.
void Land::showOwner(UIViewContainer2D& labels) {
    label->removeFromParent(true);
    labels.addChild(label = labelOf(*land_info));
}
