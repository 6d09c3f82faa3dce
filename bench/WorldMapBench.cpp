#include "bench/Bench.h"
#include "engine/resource/ResourceLibrary.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "screens/kit/Kit.h"
#include "shell/AssetFile.h"
#include "tests/fixture/WarWays.h"

namespace {

constexpr const char* Pieces[]{"assets/ui2d/map/Europe_Left.jpg", "assets/ui2d/map/Europe.jpg",
                               "assets/ui2d/map/Europe_Right.jpg"};

// Measures the time from the tap to the first picture of the map. The map's painting is loaded again each
// time. Baseline: reading and decoding the painting.
const Bench opening("the world map opened and drawn, 1280 x 800", [](const Compare& compare) {
    const FastSoftwareRendering asTheProgram;
    Game game({.width = 1280, .height = 800, .drawn = true, .prepare = warAt<LAND_WAR_STAGE_TYPE::AUCTION>});
    compare(
        [] {
            for (const char* piece : Pieces) doNotOptimize(Image::decode(*assetFiles().syncLoadFile(piece)));
        },
        [&] {
            for (const char* piece : Pieces) ResourceLibrary::instance()->removeItem(piece);
            lobby().enterLandWarUI();
            game.until([] { return Hands::sees("world_map"); });
            doNotOptimize(game.image());
            lobby().backUI();
            game.until([] { return !Hands::sees("world_map"); });
        });
});

// Each frame is drawn by this machine's OpenGL driver and read back. Baseline: the same frame with only the
// painting of the map.
void dragged(const Compare& compare, bool zoomedIn) {
    const FastSoftwareRendering asTheProgram;
    Game game({.width = 1280, .height = 800, .drawn = true, .prepare = warAt<LAND_WAR_STAGE_TYPE::AUCTION>});
    openWorldMap(game);
    if (zoomedIn) selectLand(game, 210);
    game.settle();
    auto& map = dynamic_cast<UIScrollBar2D&>(*Hands::view("content_group"));
    std::vector<UIView*> layers;
    for (const char* name : {"land", "zone", "land_labels", "zone_labels"}) {
        if (UIView* layer = Hands::view(std::string("content/") + name)) layers.push_back(layer);
    }
    int frame = 0;
    const auto draw = [&](bool all) {
        for (UIView* layer : layers) layer->setVisible(all);
        map.scroller().changehorizontalScrollPosition(++frame % 40 < 20 ? 9 : -9);
        doNotOptimize(game.image());
    };
    compare([&] { draw(false); }, [&] { draw(true); });
}
const Bench zones("a frame of the world map, dragged from afar",
                  [](const Compare& compare) { dragged(compare, false); });
const Bench lands("a frame of the world map, dragged from near",
                  [](const Compare& compare) { dragged(compare, true); });

}  // namespace
