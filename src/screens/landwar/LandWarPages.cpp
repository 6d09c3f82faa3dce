#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/landwar/LandWarBattleFightingUI.h"
#include "screens/landwar/LandWarInfoUI.h"
#include "screens/landwar/LandWarLogUI.h"
#include "screens/landwar/LandWarMatchMemberUI.h"
#include "screens/landwar/LandWarMedalLockTabUI.h"
#include "screens/landwar/LandWarRankArmyInfoPopUI.h"
#include "screens/landwar/LandWarRankDetailUI.h"
#include "screens/landwar/LandWarRankUI.h"
#include "screens/landwar/LandWarUI.h"
#include "screens/landwar/WorldMapLandSaleUI.h"

void addLandWarPages(Pages& pages) {
    pages.add<LandWarUI>(LandWarPage);
    pages.add<LandWarInfoUI>(LandWarInfoPage);
    pages.add<WorldMapLandSaleUI>(WorldMapLandSaleDialog);
    pages.add<WorldMapLandConverUI>(WorldMapLandConverDialog);
    pages.add<LandWarMedalLockTabUI>(LandWarMedalLockTabDialog);
    pages.add<LandWarLogUI>(LandWarLogDialog);
    pages.addOpener(LandWarRankPanel, LandWarRankUI::open);
    pages.add<LandWarRankDetailPersonUI>(LandWarRankDetailPersonDialog);
    pages.add<LandWarRankDetailLegionUI>(LandWarRankDetailLegionDialog);
    pages.add<LandWarRankArmyInfoPopUI>(LandWarRankArmyInfoPopDialog);
    pages.add<LandWarMatchMemberUI>(LandWarMatchMemberDialog);
    pages.add<LandWarBattleFightingUI>(LandWarBattleFightingDialog);
}
