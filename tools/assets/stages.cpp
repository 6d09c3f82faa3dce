#include "Assets.h"
#include "tools/stages/Stage.h"

// The place behind the lobby's pages. `lamp` is the light over the tank, and `waiting` a tank that stands
// aside.
ASSETS(stages, "models/stages", ".json") {
    makeStage(sources[0].name, readJson(sources[0]),
              [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
