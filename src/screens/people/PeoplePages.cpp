#include "game/legion/LegionRequests.h"
#include "game/player/LobbyMemory.h"
#include "game/player/PlayerRequests.h"
#include "game/requests/GameDataManager.h"
#include "lobby/Doors.h"
#include "screens/kit/RoomPages.h"
#include "screens/people/FriendUI.h"
#include "screens/people/PeopleDialogs.h"
#include "ui/core/UIViewManager.h"

namespace {

void openPlayer(uint32_t role_id) {
    lobbyMemory().state_id = role_id;
    const Callback<> open{ExhibitionUI::instance(), [] {
                              openDialog<PersonalInfoUI>();
                              UIViewManager::instance()->createWaitingResource();
                          }};
    GameDataManager::requestData<ops::STATE_REQUEST_TYPE>(ops::STATE_REQUEST_TYPE::ofViewedPlayer(), open)
        ->behindWaiting();
}

void openLegion(uint32_t army_id, uint32_t type) {
    ops::ARMY_VIEW_TYPE::fetch(army_id, {ExhibitionUI::instance(), [type] {
                                             openDialog<LegionInfoUI>(type);
                                             UIViewManager::instance()->createWaitingResource();
                                         }});
}

}  // namespace

void addPeoplePages(Pages& pages) {
    pages.addOpener(enterPersonalInfoUI, openPlayer);
    pages.addOpener(enterLegionInfoUI, openLegion);
    pages.add<PersonalIntroduceUI>(enterPersonalIntroduceUI);
    pages.add<LegionVsLegionIntroduceUI>(enterLegionVsLegionIntroduceUI);
    pages.add<RankIntroduceUI>(enterRankIntroduceUI);
    pages.add<FriendUI>(FriendPanel);
}
