#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// What the player sees while the game loads, behind the result of a battle and, as a native picture, behind
// what he has reached.
ASSETS(backdrops, "backdrops", ".json") {
    const Json plan = readJson(sources[0]);
    if (plan["native"].boolean())
        return out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintBackdrop(plan).png());
    makeBackdrop(sources[0].name, plan, [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
