/*
 * Holds the current list of challenges with their score boxes, and fetches a new one when it has
 * ended. setQuest keeps the game server's reply itself, and score pushes and box claims then edit
 * that object in place. Before the first list arrives, these changes are ignored and no box can be
 * claimed.
 */
#include "game/goals/ActiveChallengeManager.h"

#include "game/goals/GoalRewardOp.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/QuestMessages.h"
#include "runtime/base/Find.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace ops {
struct CHALLENGE_GET : BackgroundOp<XMO_Challenge_Quest_List_Get, XMO_Challenge_Quest_List> {
    void apply(const Ref<Reply>& list) override { challenges().setQuest(list); }
};
struct CHALLENGE_GET_REWARD
    : GoalRewardOp<XMO_Challenge_Quest_Box_Obtain, XMO_Challenge_Quest_Box_Obtain_Succeed,
                   XMO_Challenge_Quest_Box_Obtain_Failed> {};
}  // namespace ops

void ActiveChallengeManager::update() {
    // Without a list nothing is requested, so the first getChallenge call has to come from
    // elsewhere.
    if (_quest && questEndTime() <= 0 && ops::canRequestAgain<ops::CHALLENGE_GET>()) getChallenge();
}

void ActiveChallengeManager::getChallenge(Callback<> callback) {
    // While offline, no request is sent and the callback is dropped.
    if (ops::online()) GameDataManager::requestData<ops::CHALLENGE_GET>({}, std::move(callback));
}

bool ActiveChallengeManager::onGetChallenge() const { return ops::pending<ops::CHALLENGE_GET>(); }

void ActiveChallengeManager::setQuest(const Ref<XMO_Challenge_Quest_List>& list) {
    _quest = list;
    // Orders the boxes by the score they need, lowest first.
    std::ranges::stable_sort(list->box_list, {}, &XMO_Challenge_Quest_Box::target);
    newProcess = list->total_score;
    _end = Countdown(list->end_time);
}

void ActiveChallengeManager::changeActiveChallengeData(const XMO_Challenge_Quest_Score& push) {
    if (!_quest) return;
    // Pushed scores are new totals, not increments, so a repeated push does no harm.
    _quest->total_score = push.total_score;
    for (const auto& challenge : _quest->quest_list) {
        if (challenge->id == push.quest_id) challenge->score = push.score;
    }
}

void ActiveChallengeManager::getActiveReward(uint32_t box_id) {
    GameDataManager::requestData<ops::CHALLENGE_GET_REWARD>(
        {.id = box_id}, {this, &ActiveChallengeManager::onGetActiveRewardSucceed});
}

void ActiveChallengeManager::onGetActiveRewardSucceed(const XMO_Challenge_Quest_Box_Obtain_Succeed& reply) {
    if (!_quest) return;
    // The list may have been replaced since the request, so the box can be missing. The mark stops
    // getCanGetBox from counting it.
    if (const auto box = findBy(_quest->box_list, &XMO_Challenge_Quest_Box::id, reply.id)) box->has_gave = 1;
}

bool ActiveChallengeManager::hasUnlockedChallenge() const {
    return me().rankLevel() >= Configuration::serverSetting.challenge_quest_unlock_rank;
}

bool ActiveChallengeManager::getCanGetBox() const {
    // With boxes at 20 and 50 and a total of 30, this is true until the first box is claimed, and
    // then false until the total reaches 50.
    return _quest && std::ranges::any_of(_quest->box_list, [&](const auto& box) {
               return !box->has_gave && _quest->total_score >= box->target;
           });
}
