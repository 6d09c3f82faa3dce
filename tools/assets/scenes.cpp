#include "Assets.h"
#include "tools/backdrops/Scene.h"

// The places behind pages. Which page stands in which is written in the piece `page` of the layouts.
ASSETS(scenes, "scenes", ".json") {
    const Json plan = readJson(sources[0]);
    out.ship("assets/ui2d/scene/" + sources[0].name + ".png", paintScene(plan).png());
    if (!plan["head"].isNull())
        out.ship("assets/ui2d/scene/" + sources[0].name + "_Head.png", paintHead(plan).png(true));
}
