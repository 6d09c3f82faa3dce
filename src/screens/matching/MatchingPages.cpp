#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/matching/BattleUI.h"

void addMatchingPages(Pages& pages) { pages.add<BattleUI>(BattlePage); }
