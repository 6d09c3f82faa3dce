/*
 * Works out the state of every achievement level on sale from the game server's reports, and picks
 * one level of each type for display. setAchievement fills _levels and then derives
 * _achievementViewInfos from it. Both lists share the same AchievementInfo objects, so a claim
 * marked in one shows in the other. Pushes about reached levels take a separate path: they go into
 * achievementShowVector, which feeds the notifications one at a time. The number of rewards
 * waiting to be claimed is kept in the player's profile, where pushes raise it and claims lower
 * it.
 */
#include "game/goals/AchievementManager.h"

#include "data/GoalCodes.h"
#include "data/Tables.h"
#include "data/rows/PlayerRows.h"
#include "game/player/GameStepManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "net/ServerLog.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/QuestMessages.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace ops {
struct GET_ACHIEVEMENT_TYPE
    : Op<XMO_Achievement_Get_Data, XMO_Achievement_Data, XMO_Achievement_Get_Data_Failed> {
    void apply(const Ref<Reply>& reply) override { achievements().setAchievement(*reply); }
};
struct GET_ACHIEVEMENT_REWARD_TYPE : Op<XMO_Achievement_Get_Reward, XMO_Achievement_Get_Reward_Succeed_200,
                                        XMO_Achievement_Get_Reward_Failed> {
    void apply(const Ref<Reply>& reply) override { achievements().getAchievementRewardSucceed(*reply); }
};
}  // namespace ops

namespace {

using Report = XMO_Achievement_Data_achievement_list_achievement_info;
using State = ACHIEVEMENT_STATE;

Report reportOf(const DB_NEW_ACHIEVEMENT& level, uint32_t value, State state) {
    return {static_cast<uint32_t>(level.id), value, num(state)};
}

// Returns the game server's report on this level, or derives it from the report on another level of the type.
Report derive(const DB_NEW_ACHIEVEMENT& level, const DB_NEW_ACHIEVEMENT_TYPE& type,
              const XMO_Achievement_Data& list, const Rows<DB_NEW_ACHIEVEMENT>& levels) {
    // A report on this very level wins over anything derived, so all reports are searched for it
    // first.
    for (const auto& told : list.achievement_list) {
        if (std::cmp_equal(told->achievement_id, level.id)) return *told;
    }
    // Uses the first report on another level of the same type. Suppose level 2 is reported with a
    // value of 50. Level 1 with target 10 is then claimed, level 3 with target 30 can be claimed,
    // and level 4 with target 100 is locked at 50.
    for (const auto& told : list.achievement_list) {
        const auto other = levels.find(&DB_NEW_ACHIEVEMENT::id, told->achievement_id);
        if (!other || other->type != level.type) continue;
        const uint32_t target = level.target_value;
        // For types with antitone_tag, lower values are better. With target 10, a value of 12
        // still misses it, while for other types a value of 7 does.
        if (type.antitone_tag ? told->cur_value > target : told->cur_value < target)
            return reportOf(level, told->cur_value, State::LOCK);
        // The target is reached, so it also serves as the value. A report on a higher level means
        // that this one has been claimed already.
        return reportOf(level, target, other->level > level.level ? State::GETED : State::CAN_GET);
    }
    return reportOf(level, 0, State::LOCK);
}

// Puts claimable levels first, then those in progress, then claimed ones. Both the choice within a
// type and the order of the types rely on these numbers.
int groupOf(const AchievementInfo& level) {
    return level.state == State::CAN_GET ? 0 : level.state == State::LOCK ? 1 : 2;
}

}  // namespace

AchievementManager::AchievementManager()
    : NEW_ACHIEVEMENT(table<DB_NEW_ACHIEVEMENT>()), NEW_ACHIEVEMENT_TYPE(table<DB_NEW_ACHIEVEMENT_TYPE>()) {
    // Counts every row of the table, including levels that setAchievement leaves out because they
    // are not on sale.
    for (const auto& level : *NEW_ACHIEVEMENT) achievementTotalPoint += level->achievement_point;
}

void AchievementManager::getAchievementList(Callback<> succeeded, Callback<> failed) {
    GameDataManager::requestData<ops::GET_ACHIEVEMENT_TYPE>({}, std::move(succeeded), std::move(failed));
}

void AchievementManager::getAchievementReward(uint32_t achievement_id, Callback<> succeeded) {
    GameDataManager::requestData<ops::GET_ACHIEVEMENT_REWARD_TYPE>({.achievement_id = achievement_id},
                                                                   std::move(succeeded));
}

void AchievementManager::setAchievement(const XMO_Achievement_Data& list) {
    _levels.clear();
    for (const auto& level : *NEW_ACHIEVEMENT) {
        const auto type = NEW_ACHIEVEMENT_TYPE->find(&DB_NEW_ACHIEVEMENT_TYPE::type, level->type);
        // Levels without a type row are skipped too, since derive needs one. derive still gets the
        // whole table, so a report on a level that is not on sale can serve the other levels of
        // its type.
        if (!type || !SaleRules::onSale(level->sale_in)) continue;
        _levels.push_back(
            make<AchievementInfo>(derive(*level, *type, list, *NEW_ACHIEVEMENT), *level, *type));
    }
    updateAchievementViewInfo();
}

// Returns the lowest level that can be claimed, else the lowest in progress, else the highest.
Ref<AchievementInfo> AchievementManager::getAchievementViewInfo(uint32_t type) const {
    // The smallest pair wins. With levels 1 and 2 claimed and 3 in progress, the pairs are (2,
    // -1), (2, -2) and (1, 3), so level 3 is chosen. The negative sign makes the highest level win
    // once all are claimed.
    const auto rank = [](const AchievementInfo& level) {
        return std::pair(groupOf(level), level.state == State::GETED ? -level.level : level.level);
    };
    Ref<AchievementInfo> best;
    for (const auto& level : _levels) {
        if (level->type == type && (!best || rank(*level) < rank(*best))) best = level;
    }
    return best;
}

void AchievementManager::updateAchievementViewInfo() {
    _achievementViewInfos.clear();
    for (const auto& type : *NEW_ACHIEVEMENT_TYPE) {
        // A type with no level in _levels gives null and gets no row.
        if (auto level = getAchievementViewInfo(type->type))
            _achievementViewInfos.push_back(std::move(level));
    }
    std::ranges::stable_sort(_achievementViewInfos, {}, [](const Ref<AchievementInfo>& level) {
        // Levels in progress are sorted by the share reached, negated so that the largest comes
        // first: 30 of 40 gives -0.75 and precedes 10 of 40 with -0.25. The check for a zero
        // target prevents a division by zero. Ties follow typeSerialNumber.
        const bool onTheWay = level->state == State::LOCK && level->targetValue != 0;
        return std::tuple(groupOf(*level), onTheWay ? -double(level->value) / level->targetValue : 0,
                          level->typeSerialNumber);
    });
}

void AchievementManager::getAchievementRewardSucceed(const XMO_Achievement_Get_Reward_Succeed_200& reply) {
    achievementPoint = reply.cur_achievement_point;
    rewards().setbonuses(reply.resources_change_list, reply.role_message_id);
    // Has to happen before the row is chosen again below, or the level just claimed would be
    // picked once more.
    for (const auto& level : _levels) {
        if (level->id == reply.achievement_id) level->state = num(State::GETED);
    }

    const auto claimed = NEW_ACHIEVEMENT->find(&DB_NEW_ACHIEVEMENT::id, reply.achievement_id);
    const auto row = std::ranges::find_if(_achievementViewInfos, [&](const auto& shown) {
        return claimed && std::cmp_equal(shown->type, claimed->type);
    });
    // Replaces only this row and doesn't sort again, so the rows don't move under the player.
    if (row != _achievementViewInfos.end()) *row = getAchievementViewInfo((*row)->type);

    const auto& profile = me().xAttributeInfo();
    // The check keeps the count from falling below zero.
    if (profile && profile->achievement_reward_num > 0) --profile->achievement_reward_num;
}

bool AchievementManager::isClaimed(uint32_t achievement_id) const {
    return std::ranges::any_of(_levels, [&](const auto& level) {
        return level->id == achievement_id && level->state == State::GETED;
    });
}

void AchievementManager::setAchievementFinish(const XMO_Achievement_Finish& push) {
    const auto level = NEW_ACHIEVEMENT->find(&DB_NEW_ACHIEVEMENT::id, push.achievement_id);
    // `type` is null if either the level or its type is missing from the tables, so one check
    // covers both cases.
    const auto type =
        level ? NEW_ACHIEVEMENT_TYPE->find(&DB_NEW_ACHIEVEMENT_TYPE::type, level->type) : nullptr;
    if (!type) {
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "XMO_Achievement_Finish",
                           "achievement_id error achievement_id:" + std::to_string(push.achievement_id));
        return;
    }
    // A late push about a claimed level must not open a window or raise the count again.
    if (isClaimed(push.achievement_id)) return;
    // This object is made for the window alone. _levels keeps its state until the next
    // setAchievement.
    showAchievementFinish(
        make<AchievementInfo>(reportOf(*level, level->target_value, State::CAN_GET), *level, *type));
    if (const auto& profile = me().xAttributeInfo()) ++profile->achievement_reward_num;
}

void AchievementManager::showAchievementFinish(const Ref<AchievementInfo>& level) {
    // Must be checked before the level is added. If others are waiting, showNextAchievement queues
    // this one when its turn comes.
    if (achievementShowVector.empty()) {
        notifications().pushNotification({Notification::ACHIEVEMENT, Notification::PRIORITY_HIGH, level});
    }
    achievementShowVector.push_back(level);
}

void AchievementManager::showNextAchievement() {
    if (!achievementShowVector.empty()) achievementShowVector.pop_front();
    if (achievementShowVector.empty()) return;
    // With A and B waiting, only A has a notification. When A's window opens, A is removed and B
    // gets its own, at a higher priority than a first one.
    notifications().pushNotification(
        {Notification::ACHIEVEMENT, Notification::PRIORITY_VERY_HIGH, achievementShowVector.front()});
}

void AchievementManager::setAchievementLoginFinish(const XMO_Achievement_Login_Finish&) {
    notifications().pushNotification({Notification::ACHIEVEMENT_LOGIN, Notification::PRIORITY_HIGH});
}

bool AchievementManager::hasUnlockedAchievement() const {
    return me().rankLevel() >= Configuration::serverSetting.achievement_unlock_rank_level;
}

bool AchievementManager::checkachievementNew() const {
    // The profile may not be there yet, and then nothing counts as claimable.
    const auto& profile = me().xAttributeInfo();
    return hasUnlockedAchievement() && profile && profile->achievement_reward_num > 0;
}

bool AchievementManager::showUnlockAchievement() {
    if (!Configuration::serverSetting.locked_achievement || !hasUnlockedAchievement() ||
        RoleFlagsManager::hasFlag(RoleFlagsManager::SHOW_UNLOCK_ACHIEVEMENT))
        return false;
    // Setting the flag makes later calls return false, so the avatar appears once.
    RoleFlagsManager::setShowUnlockShowAchievement();
    GameStepManager::showAvatar("AVATAR_UNLOCK_ACHIEVEMENT");
    return true;
}
