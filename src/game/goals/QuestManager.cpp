/*
 * Holds the day's quests and boxes and works out which of them can be claimed. A full list
 * replaces the record and resets what is derived from it, pushes update single quests, and granted
 * claims remove a quest or mark a box. Quests that count time online also advance between reports,
 * by the time passed since their stored timestamp. Until the first list arrives, the counts are 0
 * and pushes and claim replies change nothing.
 */
#include "game/goals/QuestManager.h"

#include "analytics/Trackers.h"
#include "data/GoalCodes.h"
#include "game/goals/GoalRewardOp.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/QuestMessages.h"
#include "runtime/base/Find.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace ops {
struct QUEST_GET : BackgroundOp<XMO_Daily_Quest_Info_Get, XMO_Daily_Quest_Info> {};
struct QUEST_GET_REWARD : GoalRewardOp<XMO_Daily_Quest_Get_Reward, XMO_Daily_Quest_Get_Reward_Succeed,
                                       XMO_Daily_Quest_Get_Reward_Failed> {};
struct ACTIVE_GET_REWARD
    : GoalRewardOp<XMO_Daily_Quest_Active_Get_Reward, XMO_Daily_Quest_Active_Get_Reward_Succeed,
                   XMO_Daily_Quest_Active_Get_Reward_Failed> {};
}  // namespace ops

static bool countsTimeOnline(const XMO_Daily_Quest& quest) {
    return quest.type == MISSION_JUMP_TYPE::ONLINE_THIRTY_MINUTES;
}

// Passes on just the callback. The list itself is stored by setQuest(), which is routed to receive
// it.
void QuestManager::getQuest(Callback<> callback) {
    GameDataManager::requestData<ops::QUEST_GET>({}, std::move(callback));
}

bool QuestManager::isSendGetQuest() const { return ops::pending<ops::QUEST_GET>(); }

void QuestManager::setQuest(const Ref<XMO_Daily_Quest_Info>& list) {
    _quest = list;
    _end = Countdown(list->expire_sec);
    // The values shown last start out equal to the new list, so the tab does not animate from
    // those of the previous one.
    readActive = list->cur_active_point;
    readQuest.clear();
    _questTimeStamps.clear();
    for (const auto& quest : list->quest_list) {
        readQuest[quest->quest_id] = quest->progress;
        if (countsTimeOnline(*quest)) _questTimeStamps[quest->quest_id] = frameClock();
    }
    // Comes after the timestamps are set, because the sorting calls progressOf(), which reads
    // them.
    sortQuest();
    std::ranges::stable_sort(list->active_list, {}, &XMO_Daily_Quest_Active::target);

    Trackers::logDayChallenge();
}

void QuestManager::setQuestPress(const XMO_Daily_Quest_Progress& push) {
    if (!_quest) return;
    for (const auto& pushed : push.quest_list) {
        // Quests that are not in the list are skipped. readQuest keeps its old value, from which
        // the tab can animate to the new progress.
        const auto held = findBy(_quest->quest_list, &XMO_Daily_Quest::quest_id, pushed->quest_id);
        if (!held) continue;
        held->progress = pushed->progress;
        held->reward_list = pushed->reward_list;
        // The pushed progress already contains the time up to now, so counting restarts here.
        // Otherwise, a report of 600 followed 60 seconds later by one of 660 would show as 720.
        if (countsTimeOnline(*pushed)) _questTimeStamps[pushed->quest_id] = frameClock();
    }
}

void QuestManager::setActivePoint(uint32_t points) {
    if (_quest) _quest->cur_active_point = points;
}

void QuestManager::getQuestReward(uint32_t quest_id) {
    GameDataManager::requestData<ops::QUEST_GET_REWARD>({.quest_id = quest_id},
                                                        {this, &QuestManager::onGetQuestRewardSucceed});
}

// Just updates the record; GoalRewardOp pays out the rewards after this handler has run.
void QuestManager::onGetQuestRewardSucceed(const XMO_Daily_Quest_Get_Reward_Succeed& reply) {
    if (!_quest) return;
    readQuest.erase(reply.quest_id);
    std::erase_if(_quest->quest_list, [&](const auto& quest) { return quest->quest_id == reply.quest_id; });
}

void QuestManager::getActiveReward(uint32_t active_id) {
    GameDataManager::requestData<ops::ACTIVE_GET_REWARD>({.active_id = active_id},
                                                         {this, &QuestManager::onGetActiveRewardSucceed});
}

void QuestManager::onGetActiveRewardSucceed(const XMO_Daily_Quest_Active_Get_Reward_Succeed& reply) {
    if (!_quest) return;
    for (const auto& box : _quest->active_list) {
        // State 1 takes the box out of canGetActive(), which counts boxes in state 0.
        if (box->active_id == reply.active_id) box->state = 1;
    }
}

bool QuestManager::hasUnlockedQuest() const {
    return me().rankLevel() >= Configuration::serverSetting.daily_quest_unlock_rank_level;
}

uint32_t QuestManager::getOnlineTimeProgress(uint32_t quest_id, uint32_t progress) const {
    const auto reported = _questTimeStamps.find(quest_id);
    if (reported == _questTimeStamps.end()) return progress;
    // The clock runs in milliseconds and the progress in seconds, with fractions dropped: 600
    // reported 90,500 ms ago gives 690. A quest without a timestamp keeps its progress unchanged.
    return progress + static_cast<uint32_t>((frameClock() - reported->second) / 1000);
}

uint32_t QuestManager::progressOf(const XMO_Daily_Quest& quest) const {
    return countsTimeOnline(quest) ? getOnlineTimeProgress(quest.quest_id, quest.progress) : quest.progress;
}

void QuestManager::sortQuest() {
    if (!_quest) return;
    std::ranges::stable_sort(_quest->quest_list, {}, [&](const Ref<XMO_Daily_Quest>& quest) {
        const bool open = progressOf(*quest) < quest->target;
        // `false` sorts before `true`, which puts completed quests first, ordered by serial_no
        // alone. The share is negated so that the larger one comes first: 8 of 10 gives -0.8 and
        // precedes 3 of 10 with -0.3. An open quest has a target above its progress, so the
        // division never meets a zero.
        return std::tuple(open, open ? -double(quest->progress) / quest->target : 0, quest->serial_no);
    });
}

uint32_t QuestManager::canGetQuest() const {
    if (!_quest) return 0;
    return static_cast<uint32_t>(std::ranges::count_if(
        _quest->quest_list, [](const auto& quest) { return quest->progress >= quest->target; }));
}

// Leaves out what canGetQuest() counts, so getCanGetQuest() can add both without counting a quest
// twice. With a target of 1800 and 1700 reported, a time quest appears here after 100 seconds.
uint32_t QuestManager::getCanGetOnlyQuest() const {
    if (!_quest) return 0;
    return static_cast<uint32_t>(std::ranges::count_if(_quest->quest_list, [&](const auto& quest) {
        return quest->progress < quest->target && progressOf(*quest) >= quest->target;
    }));
}

uint32_t QuestManager::canGetActive() const {
    if (!_quest) return 0;
    return static_cast<uint32_t>(std::ranges::count_if(_quest->active_list, [&](const auto& box) {
        return box->state == 0 && _quest->cur_active_point >= box->target;
    }));
}

void QuestManager::update() {
    // Renews an expired list but does not load the first one, which comes from the start-up step.
    if (_quest && questEndTime() <= 0 && ops::canRequestAgain<ops::QUEST_GET>()) getQuest();
}
