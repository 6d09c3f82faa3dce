#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// The pictures on the cards of the battle page and on the message box. They are made from the scenes in
// assets/cards/, which are described like backdrops. The pictures of maps are made with the maps.
ASSETS(scenecards, "cards", ".json") {
    out.ship("assets/ui2d/matching/" + sources[0].name + ".png",
             paintBackdrop(readJson(sources[0]), {925, 384}).png());
}
