#include "bench/Bench.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "tests/fixture/Market.h"
#include "ui/core/UIWindow.h"

namespace {

// Each frame is drawn by this machine's OpenGL driver and read back. Baseline: the same frame of the store
// without the reel.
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
        uiWindow().update(0);  // no time passes, so that the spin never ends
        doNotOptimize(game.image());
    };
    compare([&] { draw(false); }, [&] { draw(true); });
});

}  // namespace
