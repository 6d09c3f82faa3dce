#include "Assets.h"
#include "tools/stages/Stage.h"

// The 3D background of the lobby's pages. `lamp` is the light above the tank, and `waiting` a second tank
// that stands aside.
ASSETS(stages, "models/stages", ".json") {
    makeStage(sources[0].name, readJson(sources[0]),
              [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
