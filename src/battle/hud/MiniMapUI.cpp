/*
 * Draws the battlefield in a small window, keeps the player's tank near the middle and marks the
 * tanks with arrows. The first call of showTanks paints the walls and bushes once and creates
 * `_surface`; later calls only scroll it and move the arrows. Everything taken from the world
 * passes through drawn(), so that walls, arrows and scrolling agree. The picture of the ground
 * loads separately and fills a node that already lies at the bottom. updateJamming swaps the whole
 * map for a picture, frame by frame.
 */
#include "battle/hud/MiniMapUI.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/hud/HudParts.h"
#include "field/MapPhysicalObject.h"
#include "runtime/display/Display.h"
#include "sound/SoundController.h"
#include "world/Map.h"

namespace {

constexpr glm::dvec2 Window{152, 102};
constexpr uint32_t TEAM_FLAG[] = {0x00FF00, 0xFF0000, 0x1778E2};  // indexed by hud::Colour
// Animation while the radar is jammed. For each frame, the number of the picture that replaces the map, or 0
// to show the map.
constexpr int ANIMATION_FRAMES[] = {2, 2, 0, 0, 0, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 2};

// Mirrors x and scales, but adds no offset, so it works for directions as well as for positions.
glm::dvec2 drawn(glm::dvec2 point) { return glm::dvec2(-point.x, point.y) * MiniMapUI::MINIMAP_SCALE; }

// Returns the bounds of the high walls, which surround the battlefield; water continues behind them.
Box fieldOf(const MapLayout& layout) {
    // Both corners start at 0, so the box always contains the origin, and without high walls it is
    // empty.
    glm::dvec2 low{0}, high{0};
    for (const auto& wall : layout.svgPhysicalObjects) {
        if (wall.userData == MapPhysicalObject::LOW_WALL_DEF) continue;
        for (const glm::dvec2 corner : wall.outline)
            low = glm::min(low, drawn(corner)), high = glm::max(high, drawn(corner));
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Takes the outline by value, since the corners are converted in place and the map's layout must
// stay as it is.
void drawOutline(Shape& shape, Outline outline) {
    for (glm::dvec2& corner : outline) corner = drawn(corner);
    shape.polygon(outline);
}

// Teammates are shown wherever they are; other tanks only while they are outside the bushes and
// not dissolved. Dead or inactive tanks are never shown.
bool isKnown(const battle::Player& tank, const battle::Player& local) {
    if (!tank.isAlive() || !tank.isActive()) return false;
    return tank.isSameTeam(local) || (tank.inBrushwoods().empty() && !tank.displayObject().isDissolved());
}

}  // namespace

const ScreenLayout MiniMapUI::Layout{LayoutName{"hud"}.row("minimap"),
                                     {{"minimap_bg", &MiniMapUI::_plate},
                                      {"miniMap", &MiniMapUI::_map},
                                      {"minimap_radar_jamming", &MiniMapUI::_jamming}}};

MiniMapUI::MiniMapUI(const std::string& map) : _ground(make<ImageNode>()) {
    Layout.build(*this);
    _ground->scaleX = _ground->scaleY = MINIMAP_SCALE;
    // The picture may arrive before or after paint(), so layGround only fills the node that the
    // constructor has made.
    loadResources({{"chart", pictureUrl("hud/Chart_" + map)}}, {this, &MiniMapUI::layGround});
}

void MiniMapUI::layGround() {
    _ground->image = getBitmapDataResource("chart");
    // Centres the picture on the origin of the battlefield: at a scale of 0.5, a width of 400
    // gives an x of -100.
    _ground->x = -MINIMAP_SCALE * _ground->image.width() / 2;
    _ground->y = -MINIMAP_SCALE * _ground->image.height() / 2;
}

void MiniMapUI::paint(const GameplayWorld& world) {
    const MapLayout& layout = world.map()->layout();
    const auto image = make<Shape>(), shade = make<Shape>();
    image->beginFill(0x34521F);
    for (const auto& bush : layout.svgBrushwoodObjects) drawOutline(*image, bush.outline);
    image->endFill();
    // Low walls come first, so that high walls cover them where they overlap.
    for (const bool low : {true, false}) {
        image->beginFill(low ? 0x557482 : 0xD8CDB0);
        for (const auto& wall : layout.svgPhysicalObjects) {
            if ((wall.userData == MapPhysicalObject::LOW_WALL_DEF) == low) drawOutline(*image, wall.outline);
        }
        image->endFill();
    }
    // A half transparent copy of the walls, slightly shifted and placed below them, serves as
    // their shadow.
    shade->beginFill(0x0B0E10, 0.5);
    for (const auto& wall : layout.svgPhysicalObjects) drawOutline(*shade, wall.outline);
    shade->endFill();
    shade->x = shade->y = 1.2;
    image->line(1, 0xFFFFFF);
    for (const SpawnPoint& zone : layout.dominationPoints) {
        // Without a distance there is no circle. The cap of 1000 applies before scaling.
        if (world.dominationDistance)
            image->circle(drawn(zone.position).x, drawn(zone.position).y,
                          std::min(world.dominationDistance, 1000u) * MINIMAP_SCALE);
    }

    _surface = make<NodeGroup>();
    for (const Ref<Node>& layer : std::initializer_list<Ref<Node>>{_ground, shade, image})
        _surface->add(layer);
    _map->group2D()->add(_surface);

    _field = fieldOf(layout);
    // If the battlefield is smaller than `Window`, narrows the plate, and clips the map to the battlefield.
    constexpr double Margin = 3;
    // Example: a battlefield of 100 by 200 gives a size of 100 by 102, a corner at (26, 0) and a
    // plate 106 wide.
    const glm::dvec2 size = glm::min(glm::dvec2(_field.width, _field.height), Window);
    _plate->setXmlWidth(size.x + 2 * Margin);
    const glm::dvec2 corner = (Window - size) / 2.;
    for (const Ref<NodeGroup>& covered : {_map->group2D(), _jamming->group2D()}) {
        const auto window = make<Shape>();
        window->beginFill(0);
        window->rect(corner.x, corner.y, size.x, size.y);
        window->endFill();
        // The mask is added beside `_surface`, not inside it, so it stays in place while the map
        // scrolls.
        covered->add(window);
        covered->setMask(window);
    }
}

// Scrolls the map so that `point` is in the middle, but shows at most 5 units beyond the map's edges. A map
// that fits into the window is always centred.
void MiniMapUI::scrollTo(glm::dvec2 point) {
    // Example: for a map from -200 to 200 and a window of 152, a tank at 0 gives -76; one at 190
    // would give 114 but is held at 53, where the view ends at 205. The first test also keeps the
    // lower limit of clamp below the upper one.
    const auto corner = [](double at, double from, double length, double window) {
        if (length <= window) return from + (length - window) / 2;
        return std::clamp(at - window / 2, from - 5, from + length + 5 - window);
    };
    _surface->x = -corner(point.x, _field.x, _field.width, Window.x);
    _surface->y = -corner(point.y, _field.y, _field.height, Window.y);
}

// Returns the arrow with the index `place`, and creates it if necessary. Without rotation, it points to the
// right.
Shape& MiniMapUI::marker(size_t place, uint32_t colour) {
    // `place` may be at most the number of arrows that exist, since only one is added per call.
    if (place == _markers.size()) _surface->add(_markers.emplace_back(Marker{make<Shape>(), 0}).shape);
    Shape& shape = *_markers[place].shape;
    // Draws the arrow only when its colour changes. A new marker starts with 0, so 0 can't be used
    // as a colour: the arrow would stay empty.
    if (std::exchange(_markers[place].colour, colour) != colour) {
        constexpr double S = MINIMAP_SCALE;
        const std::array<glm::dvec2, 3> arrow{{{-7 * S, 6 * S}, {-7 * S, -6 * S}, {11 * S, 0}}};
        shape.clear();
        shape.line(3, 0x0B0E10);  // a dark outline, which separates arrows that are close together
        shape.polygon(arrow);
        shape.line(1, colour);
        shape.beginFill(colour);
        shape.polygon(arrow);
        shape.endFill();
    }
    return shape;
}

void MiniMapUI::showTanks(const GameplayWorld& world) {
    if (!_surface) paint(world);
    const battle::Player& local = *world.localPlayer();
    scrollTo(drawn(local.position()));
    size_t used = 0;
    // Goes through the players backwards, so the first of them gets the last arrow, which lies on
    // top. An arrow belongs to a place in this order, not to a tank, so everything about it is set
    // anew in each call.
    for (auto tank = world.players().rbegin(); tank != world.players().rend(); ++tank) {
        Shape& arrow = marker(used++, (*tank)->isOwner ? 0xFFFFFF : TEAM_FLAG[hud::colourOf(**tank)]);
        const glm::dvec2 at = drawn((*tank)->position()), way = drawn((*tank)->getTurretForwardDir());
        arrow.visible = isKnown(**tank, local);
        arrow.x = at.x, arrow.y = at.y;
        arrow.rotation = glm::degrees(std::atan2(way.y, way.x));
    }
    // Hides the arrows left over when there are fewer tanks than before.
    for (; used < _markers.size(); ++used) _markers[used].shape->visible = false;
}

void MiniMapUI::updateJamming() {
    // Each call advances one frame: picture 2 twice, then the map three times, and so on. After
    // the last frame the map stays visible.
    const int picture =
        _current_frames < std::size(ANIMATION_FRAMES) ? ANIMATION_FRAMES[_current_frames++] : 0;
    _map->setVisible(!picture);
    _jamming->setVisible(picture);
    if (!picture) return;
    _jamming->setFileName("hud/Minimap_Jamming_" + std::to_string(picture));
    SoundController::play("jamming_receiver");
}
