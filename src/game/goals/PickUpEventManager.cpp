/*
 * Caches the collection event's stage and quest records and renews them from update() when their
 * countdowns run out. A reply is stored together with its countdown before the caller's callback
 * runs, so the callback can already read the new state. Claims and purchases then change the
 * cached quest record in place instead of loading it again. A change of stage is signalled from
 * update(), which compares the cached stage with the one that listeners know.
 */
#include "game/goals/PickUpEventManager.h"

#include <chrono>

#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "net/messages/EventMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"
#include "runtime/system/Runtime.h"
#include "shell/LocalData.h"

namespace ops {
struct PickUpEventStageGet : BackgroundOp<XMO_Get_Pickup_Active_Stage, XMO_Pickup_Active_Stage> {};
struct PickUpEventQuestGet : BackgroundOp<XMO_Get_Pickup_Active_Quest, XMO_Pickup_Active_Quest> {};
struct PickUpEventRewardGet : Op<XMO_Get_Pickup_Active_Reward, XMO_Get_Pickup_Active_Reward_Succeed,
                                 XMO_Get_Pickup_Active_Reward_Failed> {};
struct PickUpEventBuy : PurchaseOp<XMO_Get_Pickup_Active_Buy, XMO_Get_Pickup_Active_Buy_Succeed,
                                   XMO_Get_Pickup_Active_Buy_Failed> {};
struct PickUpEventBoxBuy : PurchaseOp<XMO_Get_Pickup_Active_Box_Buy, XMO_Get_Pickup_Active_Box_Buy_Succeed,
                                      XMO_Get_Pickup_Active_Box_Buy_Failed> {};
struct PickUpEventTopListGet : Op<XMO_Get_PickUp_Active_Toplist, XMO_PickUp_Active_Toplist> {};
struct PickUpEventTopListRewardGet
    : Op<XMO_Get_PickUp_Active_Toplist_Reward, XMO_PickUp_Active_Toplist_Reward> {};
}  // namespace ops

// Rounds the wall clock down to whole days and returns the day's number without a leading zero:
// 86,400,000 ms falls on 2 January 1970 and gives "2".
static std::string dayOfMonthInUtc() {
    using namespace std::chrono;
    const year_month_day date(floor<days>(sys_time<milliseconds>(milliseconds(rt().clock.wallMs()))));
    return std::to_string(unsigned(date.day()));
}

void PickUpEventManager::getPickUpEventStage(Callback<> callback) {
    const auto arrived = [this, callback](const Ref<XMO_Pickup_Active_Stage>& stage) {
        _stage = stage;
        _stageEnd = Countdown(stage->active_time);
        // The first stage counts as known, so it raises no signal. Later replies leave _seenStage
        // alone, and updateUI() notices the difference.
        if (!_seenStage) _seenStage = stage->active_stage;
        callback();
    };
    if (ops::online()) GameDataManager::requestData<ops::PickUpEventStageGet>({}, {this, arrived});
}

void PickUpEventManager::getPickUpEventQuest(Callback<const Ref<XMO_Pickup_Active_Quest>&> callback,
                                             bool use_cache) {
    if (_quest && use_cache) {
        // Sorted again for each call that the cache serves, because claims and purchases change
        // quest_stage in the cached record. Stage goes before serial: the pairs (2,1), (1,4),
        // (1,3) become (1,3), (1,4), (2,1).
        std::ranges::stable_sort(_quest->active_quest, {}, [](const auto& quest) {
            return std::pair(quest->quest_stage, quest->serial);
        });
        return callback(_quest);
    }
    const auto arrived = [this, callback](const Ref<XMO_Pickup_Active_Quest>& quest) {
        _quest = quest;
        _boxEnd = Countdown(quest->box_end_time);
        callback(quest);
    };
    if (ops::online()) GameDataManager::requestData<ops::PickUpEventQuestGet>({}, {this, arrived});
}

void PickUpEventManager::getPickUpEventReward(uint32_t quest_id, Callback<> callback) {
    const auto granted = [this, callback](const XMO_Get_Pickup_Active_Reward_Succeed& reply) {
        rewards().setbonuses(reply.resources_change_list, reply.role_message_id);
        rewards().setRankExpLevelUp(reply.level_up_bonus_list, reply.role_message_id);
        // The quest is looked up when the reply arrives, since the record may have been replaced
        // in the meantime. If it is not found, the rewards are still paid out and the callback
        // still runs.
        const auto taken =
            _quest ? findBy(_quest->active_quest, &XMO_Pickup_Active_Quest_Info::quest_id, reply.quest_id)
                   : nullptr;
        if (taken) taken->quest_stage = num(PICKUP_EVENT_QUEST_STAGE::GETED);
        callback();
    };
    GameDataManager::requestData<ops::PickUpEventRewardGet>({.quest_id = quest_id}, {this, granted});
}

void PickUpEventManager::getPickUpEventBuy(Callback<> callback) {
    const auto bought = [this, callback](const XMO_Get_Pickup_Active_Buy_Succeed& reply) {
        onBuySucceed(reply);
        callback();
    };
    const auto refused = [this](const std::string& key) {
        // The price is read when the refusal arrives, and is 0 if no quest record has been loaded.
        onPurchaseRefused(key, _quest ? _quest->buy_price : 0);
    };
    GameDataManager::requestData<ops::PickUpEventBuy>({}, {this, bought}, {this, refused});
}

void PickUpEventManager::getPickUpEventBoxBuy(Callback<> callback) {
    const auto bought = [this, callback](const XMO_Get_Pickup_Active_Box_Buy_Succeed& reply) {
        onBoxBuySucceed(reply);
        callback();
    };
    const auto refused = [this](const std::string& key) {
        onPurchaseRefused(key, _quest ? _quest->box_cost_diamond : 0);
    };
    GameDataManager::requestData<ops::PickUpEventBoxBuy>({}, {this, bought}, {this, refused});
}

void PickUpEventManager::onBuySucceed(const XMO_Get_Pickup_Active_Buy_Succeed& reply) {
    rewards().applyChanges(reply);
    if (!_quest) return;
    // The purchase covers all remaining rewards, so every quest is marked as taken without loading
    // the list again.
    for (const auto& quest : _quest->active_quest) quest->quest_stage = num(PICKUP_EVENT_QUEST_STAGE::GETED);
}

void PickUpEventManager::onBoxBuySucceed(const XMO_Get_Pickup_Active_Box_Buy_Succeed& reply) {
    rewards().applyChanges(reply);
    if (!_quest) return;
    _quest->box_max = reply.box_max;
    _quest->box_count = reply.box_count;
    _quest->box_cost_diamond = reply.box_cost_diamond;
    _quest->box_end_time = reply.box_end_time;
    // The countdown has to change together with box_end_time. If an expired one stayed,
    // updateBoxEnd() would take the new boxes for overdue and request the quests again.
    _boxEnd = Countdown(reply.box_end_time);
}

void PickUpEventManager::onPurchaseRefused(const std::string& key, uint32_t price) {
    if (key == ops::NOT_ENOUGH_OF_MONEY) purchases().showGarageNoMerchandiseDialog("number.diamond", price);
}

// The list is sorted for display but not kept, so each call sends a request for the current
// ranking.
void PickUpEventManager::getPickUpEventTopList(Callback<const Ref<XMO_PickUp_Active_Toplist>&> callback) {
    const auto answered = [callback](const Ref<XMO_PickUp_Active_Toplist>& list) {
        std::ranges::stable_sort(list->toplist, {}, &XMO_PickUp_Active_Toplist_Element::serial);
        callback(list);
    };
    GameDataManager::requestData<ops::PickUpEventTopListGet>({}, {this, answered});
}

void PickUpEventManager::getPickUpEventTopListReward(
    Callback<const Ref<XMO_PickUp_Active_Toplist_Reward>&> callback) {
    // The reward table is kept after its first reply, already sorted, and later calls are answered
    // from it at once.
    if (_topListReward) return callback(_topListReward);
    const auto answered = [this, callback](const Ref<XMO_PickUp_Active_Toplist_Reward>& rewards) {
        std::ranges::stable_sort(rewards->rewards, {}, &XMO_Reward_Range::client_show_serial);
        std::ranges::stable_sort(rewards->details, {}, &XMO_Reward_Detail::client_show_serial);
        _topListReward = rewards;
        callback(rewards);
    };
    GameDataManager::requestData<ops::PickUpEventTopListRewardGet>({}, {this, answered});
}

void PickUpEventManager::update() {
    updateStageEnd();
    updateBoxEnd();
    updateUI();
}

// An end time of 0 means that there is none. Without this check, its countdown would count as
// expired and updateStageEnd() would keep requesting the stage.
bool PickUpEventManager::stageEnds() const { return _stage && _stage->active_time != 0; }
bool PickUpEventManager::boxesRenew() const { return _quest && _quest->box_end_time != 0; }

void PickUpEventManager::updateStageEnd() {
    // The countdown stays expired until a reply replaces it, so canRequestAgain() decides whether
    // another request may go out yet.
    if (!stageEnds() || stageEndTime() > 0 || !ops::canRequestAgain<ops::PickUpEventStageGet>()) return;
    getPickUpEventStage();
    // The quests are renewed with the stage, but only if they were loaded before. `use_cache` must
    // be false here, or the old record would be returned and nothing sent.
    if (_quest) getPickUpEventQuest({}, false);
}

void PickUpEventManager::updateBoxEnd() {
    if (boxesRenew() && boxEndTime() <= 0 && ops::canRequestAgain<ops::PickUpEventQuestGet>())
        getPickUpEventQuest({}, false);
}

void PickUpEventManager::updateUI() {
    if (!_stage || _seenStage == _stage->active_stage) return;
    // Stored before the signal, so that a listener that gets back here does not raise it again. If
    // listeners know stage 1 and the cache holds 2, the signal carries 2 once, and the next
    // update() finds both equal.
    _seenStage = _stage->active_stage;
    signalStageChanged.execute(PICKUP_EVENT_STAGE(*_seenStage));
}

bool PickUpEventManager::canShowEntrance() const {
    return _stage && _stage->active_stage != PICKUP_EVENT_STAGE::CLOSE;
}

// Stays true for the rest of the day until saveNotificationShowDay() stores the date, so whoever
// shows the notification has to call that too.
bool PickUpEventManager::canShowNotification() const {
    if (!_stage) return false;
    const auto stage = PICKUP_EVENT_STAGE(_stage->active_stage);
    return (stage == PICKUP_EVENT_STAGE::START || stage == PICKUP_EVENT_STAGE::END) &&
           LocalData::loadString(LocalData::SHOW_PICK_EVENT_TIME) != dayOfMonthInUtc();
}

void PickUpEventManager::saveNotificationShowDay() {
    LocalData::saveString(LocalData::SHOW_PICK_EVENT_TIME, dayOfMonthInUtc());
}
