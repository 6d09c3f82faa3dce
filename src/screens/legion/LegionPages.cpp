/*
 * Registers the legion's main screen under the id `MyLegionPage`.
 */
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/legion/MyLegionMainUI.h"

void addLegionPages(Pages& pages) { pages.add<MyLegionMainUI>(MyLegionPage); }
