/*
 * Lays out, lights and locks tiles of a bar. spreadTiles() sets the tile widths, and lightTile()
 * measures the tile to scale its glow, so a tile has to be spread before it is lit.
 */
#include "screens/home/Tiles.h"

#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "ui/widgets/native/Lights.h"

void spreadTiles(UIView& bar) {
    const double width = bar.width() / 5;
    for (const auto& tile : bar.children()) {
        // The bar may have other children than tiles; only buttons are spread.
        if (!dynamic_cast<UIButton2D*>(tile.get())) continue;
        tile->setWidth(width);
        // The position comes from serialNO, not from the loop: in a bar 1000 wide, the tile with
        // number 3 starts at 600.
        tile->setX(width * tile->serialNO);
        for (const auto& part : tile->children()) {
            auto* plate = dynamic_cast<UIImage2D*>(part.get());
            if (plate && paramText(plate->param1) == "wide") plate->setXmlWidth(width);
            // Writes back the same value for the effect of the setter, so it must follow the
            // changes of width above.
            part->setAlignPointX(part->alignPointX());
        }
    }
}

Ref<LightClip> lightTile(UIView& tile) {
    constexpr double Width = 178, Height = 156;  // the size of the outline that NextHighLight draws
    const auto light = make<NextHighLight>();
    light->x = tile.width() / 2;
    light->y = tile.height() / 2;
    // The outline stays 2 inside each edge. A tile 360 wide gives (360 - 4) / 178 = 2.
    light->scaleX = (tile.width() - 4) / Width;
    light->scaleY = (tile.height() - 4) / Height;
    tile.group2D()->add(light);
    return light;
}

// The button must have a child named "update", since the result is used without a test.
void showBadge(UIView& button, bool shown) { button.children()["update"]->setVisible(shown); }
void lockExceptByTile(UIView& tile) {
    TutorialLock::lockExceptBy(tile, {3, 1, -6, -6}, TutorialLock::WEST_NORTH_MODE);
}
