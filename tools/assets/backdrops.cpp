#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// The backgrounds of the loading screens and of a battle's result. If a description has "native": true, it
// becomes a plain picture instead of an atlas, for a window that shows what the player has achieved.
ASSETS(backdrops, "backdrops", ".json") {
    const Json plan = readJson(sources[0]);
    if (plan["native"].boolean())
        return out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintBackdrop(plan).png());
    makeBackdrop(sources[0].name, plan, [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
