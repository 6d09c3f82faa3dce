/*
 * Holds the tank season's dates, leaderboard and grouped rewards as last received. getSeasonInfo()
 * asks in the background, and the operation's apply() passes the reply to setSeasonInfo(), which
 * restarts the countdowns. The leaderboard is a separate request that replaces the list and its
 * reward groups together before calling back. update() asks for the dates again once the season is
 * over.
 */
#include "game/rankings/TankSeasonManager.h"

#include "data/BattleCodes.h"
#include "data/PlayerCodes.h"
#include "game/matching/BattleActivityManager.h"
#include "game/rankings/CupManager.h"
#include "game/requests/Request.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/RankingMessages.h"
#include "runtime/base/Find.h"

namespace ops {
struct REQUEST_TANK_SEASON_INFO : BackgroundOp<XMO_Tank_Season_Info_Get, XMO_Tank_Season_Info> {
    void apply(const Ref<Reply>& info) override { tankSeason().setSeasonInfo(info); }
};
struct GET_TANK_SEASON_TOP_LIST : Op<XMO_Tank_Toplist_Get, XMO_Tank_Toplist> {};
}  // namespace ops

namespace {

// Returns a reward's range of ranks or flags. Discounts are listed with the normal rewards of the same range.
auto rangeOf(const XMO_Tank_TopList_Reward& reward) {
    using enum TANK_SEASON_REWARD_MODE;
    const uint32_t mode = reward.reward_mode;
    // A RANK_SALE reward for ranks 1 to 3 gives (1, 3, RANK), the same as a normal RANK reward for
    // 1 to 3, so both land in one group.
    return std::tuple(reward.start_index, reward.end_index,
                      mode == RANK_SALE   ? num(RANK)
                      : mode == FLAG_SALE ? num(FLAG)
                                          : mode);
}

}  // namespace

Ref<BattleActivityInfo> TankSeasonManager::getTankSeasonBattleInfo() {
    return findBy(
        BattleActivityManager::instance()->battleActivitys(),
        [](const auto& slot) { return slot->date->battle_type; }, num(BATTLE_TYPE::TANK_SEASON));
}

void TankSeasonManager::getSeasonInfo(Callback<> callback) {
    GameDataManager::requestData<ops::REQUEST_TANK_SEASON_INFO>({}, std::move(callback));
}

void TankSeasonManager::setSeasonInfo(const Ref<XMO_Tank_Season_Info>& info) {
    // The same seconds feed the cup's holding time in CupManager and the countdown here, so both
    // must be set from one reply.
    CupManager::instance()->setTankSeasonRewardEndTime(info->cur_cup_left_sec);
    _seasonBattleEndTime = Countdown(info->battle_end_left_sec);
    _seasonEndTime = Countdown(info->season_end_left_sec);
    _seasonRewardEndTime = Countdown(info->cur_cup_left_sec);
    _season_info = info;
}

void TankSeasonManager::getSeasonTopList(Callback<> callback) {
    const auto take = [this, callback](const Ref<XMO_Tank_Toplist>& list) {
        _top_list = list;
        _rewards = groupRewards(list->reward_list);
        callback();
    };
    GameDataManager::requestData<ops::GET_TANK_SEASON_TOP_LIST>({}, {this, take});
}

TankSeasonManager::RewardGroups TankSeasonManager::groupRewards(
    const std::vector<Ref<XMO_Tank_TopList_Reward>>& rewards) {
    RewardGroups groups;
    for (const auto& reward : rewards) {
        // Comparing with a group's first member is enough, as all its members share one range. A
        // new group gets its first reward at once, so members[0] exists. Ranges must match
        // exactly: 1 to 3 and 1 to 5 stay apart.
        const auto group = std::ranges::find(groups, rangeOf(*reward),
                                             [](const auto& members) { return rangeOf(*members[0]); });
        (group == groups.end() ? groups.emplace_back() : *group).push_back(reward);
    }
    return groups;
}

void TankSeasonManager::update() {
    // The countdowns start at 0, which looks like a finished season; the check of _season_info
    // keeps update() from asking before the first reply.
    if (_season_info && _seasonEndTime <= 0 && ops::canRequestAgain<ops::REQUEST_TANK_SEASON_INFO>())
        getSeasonInfo();
}
