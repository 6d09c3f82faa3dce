/*
 * Registers the battle page and the dialog for choosing a tank, each under its page id.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/matching/BattleUI.h"
#include "screens/matching/LandWarSeletTankPopUI.h"

void addMatchingPages(Pages& pages) {
    pages.add<BattleUI>(BattlePage);
    pages.add<LandWarSeletTankPopUI>(enterBattleSelectTank);
}
