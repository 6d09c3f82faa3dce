/*
 * Registers the land war's screens with the lobby, each under the name by which it is opened. Five
 * are added by their class alone, while the other two get a function that opens them.
 */
#include "game/legion/LegionRequests.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/landwar/LandWarBattleFightingUI.h"
#include "screens/landwar/LandWarInfoUI.h"
#include "screens/landwar/LandWarLogUI.h"
#include "screens/landwar/LandWarMedalLockTabUI.h"
#include "screens/landwar/LandWarRankArmyInfoPopUI.h"
#include "screens/landwar/LandWarRankUI.h"
#include "screens/landwar/LandWarUI.h"

void addLandWarPages(Pages& pages) {
    pages.add<LandWarUI>(LandWarPage);
    pages.add<LandWarInfoUI>(LandWarInfoPage);
    pages.add<LandWarMedalLockTabUI>(enterLandWarMedalLock);
    pages.add<LandWarLogUI>(enterLandWarLogUI);
    pages.addOpener(LandWarRankPanel, LandWarRankUI::open);
    pages.addOpener(enterLandWarArmyListDetailInfoUI,
                    [](uint32_t army_id, LAND_WAR_TOPLIST_TYPE lands, LEGION_INFO_TYPE otherTab) {
                        // The dialog needs the whole legion, but the caller passes only its id, so
                        // it opens when the answer is in. lands and otherTab are copied because
                        // the opener may have returned by then.
                        const auto open = [=](const Ref<XMO_Army_Info>& legion) {
                            openDialog<LandWarRankArmyInfoPopUI>(legion, lands, otherTab);
                        };
                        ops::ARMY_VIEW_TYPE::fetch(army_id, {ExhibitionUI::instance(), open});
                    });
    pages.add<LandWarBattleFightingUI>(enterLandWarFighting);
}
