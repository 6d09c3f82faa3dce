#include "Assets.h"
#include "tools/backdrops/Scene.h"

// The backgrounds of pages. The layout piece `page` chooses the one for each page.
ASSETS(scenes, "scenes", ".json") {
    out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintScene(readJson(sources[0])).png());
}
