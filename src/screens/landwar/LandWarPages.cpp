#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/landwar/LandWarBattleFightingUI.h"
#include "screens/landwar/LandWarInfoUI.h"
#include "screens/landwar/LandWarLogUI.h"
#include "screens/landwar/LandWarMatchMemberUI.h"
#include "screens/landwar/LandWarMedalLockTabUI.h"
#include "screens/landwar/LandWarUI.h"
#include "screens/landwar/WorldMapLandSaleUI.h"

void addLandWarPages(Pages& pages) {
    pages.add<LandWarUI>(LandWarPage);
    pages.add<LandWarInfoUI>(LandWarInfoPage);
    pages.add<WorldMapLandSaleUI>(WorldMapLandSaleDialog);
    pages.add<WorldMapLandConverUI>(WorldMapLandConverDialog);
    pages.add<LandWarMedalLockTabUI>(LandWarMedalLockTabDialog);
    pages.add<LandWarLogUI>(LandWarLogDialog);
    pages.add<LandWarMatchMemberUI>(LandWarMatchMemberDialog);
    pages.add<LandWarBattleFightingUI>(LandWarBattleFightingDialog);
}
