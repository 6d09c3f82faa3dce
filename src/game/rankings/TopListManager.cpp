/*
 * Fetches the leaderboards and the legion schedule, and keeps each reply with the countdown that
 * it brings. Nearly all requests pass through storing(), which fills the field it is given, sets
 * the countdown and then calls back. Requests for pages show the waiting indicator, while those at
 * start-up and from update() run in the background. update() only renews what has been received
 * before and has run out.
 */
#include "game/rankings/TopListManager.h"

#include "content/LT.h"
#include "game/matching/BattleActivityManager.h"
#include "game/player/Labels.h"
#include "game/rankings/CupManager.h"
#include "game/requests/Request.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SeasonMessages.h"
#include "platform/ServerNotification.h"
#include "shell/Texts.h"

namespace ops {
struct PERSON_SEASON_TOPLIST : Op<XMO_Personal_Season_TopList_Request, XMO_Personal_Season_TopList> {};
// The same request without the waiting indicator, for when no page needs the list yet.
struct FirstSeasonToplist : BackgroundOp<XMO_Personal_Season_TopList_Request, XMO_Personal_Season_TopList> {};
struct PERSON_GLOBAL_TOPLIST : Op<XMO_Personal_Global_Toplist_Request, XMO_Personal_Global_Toplist> {};
struct PERSON_GROUP_TOPLIST : Op<XMO_Personal_Group_TopList_Request, XMO_Personal_Group_TopList> {};
struct LEGION_SEASON_TOPLIST : Op<XMO_Legion_Season_TopList_Request, XMO_Legion_Season_TopList> {};
struct LEGION_GLOBAL_TOPLIST : Op<XMO_Legion_Global_Toplist_Request, XMO_Legion_Global_Toplist> {};
struct LEGION_VS_LEGION_LIST_TYPE : Op<XMO_LegionVsLegionList_Request, XMO_LegionVsLegionList_Response> {};
struct LEGION_VS_LEGION_TIME : BackgroundOp<XMO_LegionVsLegionTime_Request, XMO_LegionVsLegionTime_Response> {
};
// PlayerFeature.cpp stores the reply.
struct MAIN_SEASON_LIST : BackgroundOp<XMO_Thumbnail_Get_List, XMO_Thumbnail_List> {};
}  // namespace ops

// `list` points to the field that takes the reply of `Op`. The branches are chosen at compile
// time, by the reply's members or by the operation, so a reply without an end time is just stored.
template <class Op>
void TopListManager::storing(Ref<typename Op::Reply> TopListManager::* list, Callback<> callback) {
    const auto store = [this, list, callback](const Ref<typename Op::Reply>& reply) {
        this->*list = reply;
        // Any reply type with a season_end_time comes here, so such boards share one countdown,
        // and the holding time of the top-list cups follows it.
        if constexpr (requires { reply->season_end_time; }) {
            _seasonEndTime = Countdown(reply->season_end_time);
            CupManager::instance()->setTopListSeasonEndTime(reply->season_end_time);
        } else if constexpr (std::is_same_v<Op, ops::LEGION_VS_LEGION_LIST_TYPE>) {
            // The time from the list is kept apart from the schedule's: this one is for display,
            // while _legionSeasonEnd tells update() when to ask again.
            _legionListEnd = Countdown(reply->season_left_time);
        } else if constexpr (std::is_same_v<Op, ops::LEGION_VS_LEGION_TIME>) {
            _legionSeasonEnd = Countdown(reply->season_left_time);
            // The schedule and its countdown are already stored here, so the rebuild can read the
            // new values.
            BattleActivityManager::instance()->rebuild();
        }
        callback();
    };
    GameDataManager::requestData<Op>({}, {this, store});
}

// This asks the server even if the board is already held; the old list stays in place until the
// reply replaces it.
void TopListManager::requestTopList(Board board, Callback<> callback) {
    using Self = TopListManager;
    switch (board) {
        case Board::PersonSeason:
            return storing<ops::PERSON_SEASON_TOPLIST>(&Self::personSeasonToplist, callback);
        case Board::PersonGlobal:
            return storing<ops::PERSON_GLOBAL_TOPLIST>(&Self::personGlobalToplist, callback);
        case Board::PersonGroup:
            return storing<ops::PERSON_GROUP_TOPLIST>(&Self::personGroupToplist, callback);
        case Board::LegionSeason:
            return storing<ops::LEGION_SEASON_TOPLIST>(&Self::legionSeasonToplist, callback);
        case Board::LegionGlobal:
            return storing<ops::LEGION_GLOBAL_TOPLIST>(&Self::legionGlobalToplist, callback);
        case Board::LegionVsLegion:
            return storing<ops::LEGION_VS_LEGION_LIST_TYPE>(&Self::legionVsLegionToplist, callback);
    }
}

void TopListManager::getPersonSeasonTopList(Callback<> callback) {
    // A held list is good enough here, whatever its age; update() takes care of renewing it.
    if (personSeasonToplist) return callback();
    storing<ops::FirstSeasonToplist>(&TopListManager::personSeasonToplist, callback);
}

void TopListManager::getLegionVsLgeionTime(Callback<> callback) {
    storing<ops::LEGION_VS_LEGION_TIME>(&TopListManager::legionVsLegionTime, callback);
}

void TopListManager::requestMainSeasonList() {
    GameDataManager::requestData<ops::MAIN_SEASON_LIST>({.start = 1, .count = 5});
}

std::string TopListManager::getSeasonEndTimeFormat() const {
    // The countdown starts at -1, so an unknown season shows "0s" just like a finished one.
    return seasonEndTime() < 0 ? localizeTimeUnits("0s") : Labels::getShowTimeString(seasonEndTime());
}

std::string TopListManager::getLVLSeasonEndTimeFormat() const {
    // This countdown starts at 0 and can't show whether a list has come, so the list itself is
    // checked.
    return legionVsLegionToplist ? Labels::getShowTimeString(_legionListEnd) : localizeTimeUnits("0s");
}

bool TopListManager::isLegionSeasonOpen() {
    // This may be called before the manager exists. Without a schedule the season counts as
    // closed.
    return instance() && instance()->legionVsLegionTime && !instance()->legionVsLegionTime->is_close_season;
}

void TopListManager::setTopListNotification() const {
    if (seasonEndTime() < 0) return;
    ServerNotification::pushNotice(LTString("NOTIFICATION_SESSION_TITLE"), LTString("NOTIFICATION_SESSION"),
                                   std::max<int64_t>(seasonEndTime() / 1000, 1));
}

void TopListManager::update() {
    if (legionVsLegionTime && _legionSeasonEnd <= 0 && ops::canRequestAgain<ops::LEGION_VS_LEGION_TIME>())
        getLegionVsLgeionTime();
    // getPersonSeasonTopList() would return at once because the list is held, so the request is
    // made directly.
    if (personSeasonToplist && _seasonEndTime < 0 && ops::canRequestAgain<ops::FirstSeasonToplist>())
        storing<ops::FirstSeasonToplist>(&TopListManager::personSeasonToplist, {});
}
