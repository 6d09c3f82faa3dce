#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/landwar/LandWarBattleFightingUI.h"
#include "screens/landwar/LandWarLogUI.h"
#include "screens/landwar/LandWarMatchMemberUI.h"
#include "screens/landwar/LandWarMedalLockTabUI.h"

void addLandWarPages(Pages& pages) {
    pages.add<LandWarMedalLockTabUI>(LandWarMedalLockTabDialog);
    pages.add<LandWarLogUI>(LandWarLogDialog);
    pages.add<LandWarMatchMemberUI>(LandWarMatchMemberDialog);
    pages.add<LandWarBattleFightingUI>(LandWarBattleFightingDialog);
}
