#include "bench/Floor.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "tests/fixture/Market.h"
#include "ui/core/UIWindow.h"

namespace {

// Drawn by this machine's OpenGL driver and read back. The floor: the same frame of the store without the
// reel.
const Bench reel("a frame of the market's spinning reel, 1280 x 800", [](const Compare& compare) {
    const FastSoftwareRendering asTheProgram;
    Game game({.width = 1280, .height = 800, .drawn = true});
    shopping::enter(game);
    game.press("box_3/button_open");
    shopping::awaitSpin(game);
    MarketOpenBoxAnimation& reel = *shopping::reel();
    const auto position = reel.number("position");
    const auto draw = [&](bool shown) {
        reel.setVisible(shown);
        if (shown) position.set(position.get() + 37);
        uiWindow().update(0);  // so that the spin never ends
        doNotOptimize(game.image());
    };
    compare([&] { draw(false); }, [&] { draw(true); });
});

}  // namespace
