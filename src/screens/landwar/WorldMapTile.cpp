#include "screens/landwar/WorldMapTile.h"

#include "content/ResourceController.h"
#include "runtime/display/Display.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr int Side = 512;  // the size of a tile, in layout units and in pixels of its picture
// Position of the first tile, in layout units from the corner of the painting.
constexpr glm::dvec2 First{1024 * 2, 384 * 2};

}  // namespace

WorldMapTile::WorldMapTile(int column, int row, NodeGroup& overLands)
    : _ground(make<ImageNode>()), _overLands(make<ImageNode>()) {
    setName("Europe_" + std::to_string(column) + "_" + std::to_string(row));
    const glm::dvec2 corner = First + glm::dvec2(column, row) * double(Side);
    initRect({getAdaptX(corner.x), getAdaptY(corner.y), getAdaptX(Side), getAdaptY(Side)}, true);
    group2D()->add(_ground);
    _overLands->x = corner.x;
    _overLands->y = corner.y;
    overLands.add(_overLands);
}

void WorldMapTile::update(double dt) {
    UIViewContainer2D::update(dt);
    // Loads the picture half a tile ahead, so that dragging doesn't reveal the coarse painting.
    const Box own = absRect(),
              around{own.x - own.width / 2, own.y - own.height / 2, 2 * own.width, 2 * own.height};
    const bool isNear = !intersect(around, uiWindow().rect()).empty();
    if (std::exchange(_isNear, isNear) == isNear) return;
    if (isNear)
        return loadResources({{"tile", ResourceController::RES_PATH + ("ui2d/map/" + name() + ".jpg")}},
                             {this, &WorldMapTile::show});
    dropFile();
    _ground->image = _overLands->image = {};
}

bool WorldMapTile::isShown() const { return !_ground->image.empty(); }

// The upper half of the file is the painting. The lower half has the opacity with which the painting covers
// the lands.
void WorldMapTile::show() {
    const Image tile = getBitmapDataResource("tile");
    Image ground(Side, Side), overLands(Side, Side);
    constexpr int Size = Side * Side * 4;
    const uint8_t *colours = tile.pixels(), *shares = colours + Size;
    uint8_t* to = overLands.edit();
    for (int i = 0; i < Size; ++i) to[i] = uint8_t(colours[i] * shares[i & ~3] / 255);
    std::copy_n(colours, Size, ground.edit());
    _ground->image = ground;
    _overLands->image = overLands;
    dropFile();
}

void WorldMapTile::dropFile() {
    stopLoading();
    _loaderTable.clear();
}
