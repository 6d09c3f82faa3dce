#include "Assets.h"
#include "tools/backdrops/Scene.h"

// The places behind pages. Which page stands in which is written in the piece `page` of the layouts.
ASSETS(scenes, "scenes", ".json") {
    out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintScene(readJson(sources[0])).png());
}
