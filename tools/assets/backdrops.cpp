#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// What the player sees while the game loads, and behind the result of a battle.
ASSETS(backdrops, "backdrops", ".json") {
    const Json plan = readJson(sources[0]);
    makeBackdrop(sources[0].name, plan, [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
