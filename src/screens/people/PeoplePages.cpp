/*
 * Registers how the dialogs and panels about players and legions are opened. The dialogs for a
 * single player or legion need a record first, so their openers request it and create the dialog
 * in the callback. The others are registered by their type alone.
 */
#include "game/legion/LegionRequests.h"
#include "game/player/PlayerRequests.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/people/FriendUI.h"
#include "screens/people/PeopleDialogs.h"
#include "ui/core/UIViewManager.h"

namespace {

void openPlayer(uint32_t role_id, PERSONAL_INFO_TYPE mode) {
    // Captures the mode by value, because the callback may run after openPlayer has returned.
    const auto open = [mode](const Ref<XMO_State_Data>& player) {
        openDialog<PersonalInfoUI>(player, mode);
        views().createWaitingResource();
    };
    GameDataManager::requestData<ops::STATE_REQUEST_TYPE>({.role_id = role_id},
                                                          {ExhibitionUI::instance(), open});
}

void openLegion(uint32_t army_id, LEGION_INFO_TYPE type) {
    const auto open = [type](const Ref<XMO_Army_Info>& legion) {
        openDialog<LegionInfoUI>(legion, type);
        views().createWaitingResource();
    };
    // As with players, the dialog is created only in the callback, which receives the legion's
    // record.
    ops::ARMY_VIEW_TYPE::fetch(army_id, {ExhibitionUI::instance(), open});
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
