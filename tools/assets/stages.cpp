#include "Assets.h"
#include "tools/stages/Stage.h"

// The 3D background of the lobby's pages. Its description contains the colour of the `lamp` above the
// player's tank, and a second tank (`waiting`), which is parked at the walls.
ASSETS(stages, "models/stages", ".json") {
    makeStage(sources[0].name, readJson(sources[0]),
              [&](const std::string& name, Span bytes) { out.ship(name, bytes); });
}
