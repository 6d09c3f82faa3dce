#include "lobby/Pages.h"
#include "screens/exterior/FightReadyMainUI.h"
#include "screens/kit/RoomPages.h"

void addExteriorPages(Pages& pages) { pages.add<FightReadyMainUI>(FightReadyMainDialog); }
