/*
 * Ties each exterior screen, tab, panel and dialog class to the key under which the page registry
 * holds it. PatternUI and DecalUI share a base class but need an entry each, since only the type
 * carries their kind.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/exterior/BottomExteriorButtonUI.h"
#include "screens/exterior/ComposedPatternUI.h"
#include "screens/exterior/CustomizeUI.h"
#include "screens/exterior/FightReadyMainUI.h"
#include "screens/exterior/PatternDecalCountdownUI.h"
#include "screens/exterior/TankExteriorUI.h"
#include "screens/exterior/TankSkinUI.h"
#include "screens/kit/RoomPages.h"

void addExteriorPages(Pages& pages) {
    pages.add<TankExteriorUI>(TankExteriorPage);
    pages.add<PatternUI>(PatternTab);
    pages.add<DecalUI>(DecalTab);
    pages.add<ComposedPatternUI>(ComposedPatternTab);
    pages.add<TankSkinUI>(TankSkinTab);
    pages.add<BottomExteriorButtonUI>(BottomExteriorPanel);
    pages.add<PatternDecalCountdownUI>(enterPatternDecalCountdownUI);
    pages.add<FightReadyMainUI>(enterFightReady);
}
