#include "Assets.h"
#include "tools/backdrops/Scene.h"

// The backgrounds of pages. The element <page> in a page's layout selects its background.
ASSETS(scenes, "scenes", ".json") {
    out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintScene(readJson(sources[0])).png());
}
