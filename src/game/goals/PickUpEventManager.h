#pragma once
#include <optional>

#include "data/Countdown.h"
#include "data/GoalCodes.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Get_Pickup_Active_Box_Buy_Succeed;
struct XMO_Get_Pickup_Active_Buy_Succeed;
struct XMO_PickUp_Active_Toplist;
struct XMO_PickUp_Active_Toplist_Reward;
struct XMO_Pickup_Active_Quest;
struct XMO_Pickup_Active_Stage;

// The collection event: battles and bought boxes bring points, and points bring rewards and a rank.
class PickUpEventManager : public Single<PickUpEventManager>, public Tracked {
public:
    void update();

    // Null until the first reply. Each new reply replaces the record, so screens should not keep it.
    const Ref<XMO_Pickup_Active_Stage>& stage() const { return _stage; }
    const Ref<XMO_Pickup_Active_Quest>& quest() const { return _quest; }
    int64_t stageEndTime() const { return _stageEnd; }  // ms left
    int64_t boxEndTime() const { return _boxEnd; }
    bool stageEnds() const;  // false if the current stage has no end time
    bool boxesRenew() const;

    bool canShowEntrance() const;
    bool canShowNotification() const;  // at most once a day
    void saveNotificationShowDay();

    // If the same request is already pending, its reply also serves the new call. While offline, nothing is
    // sent and `callback` is never called.
    void getPickUpEventStage(Callback<> callback = {});
    void getPickUpEventQuest(Callback<const Ref<XMO_Pickup_Active_Quest>&> callback = {},
                             bool use_cache = true);

    // These show the waiting indicator, and call back only after a success.
    void getPickUpEventReward(uint32_t quest_id, Callback<> callback = {});
    void getPickUpEventBuy(Callback<> callback = {});  // buys all remaining rewards after the event
    void getPickUpEventBoxBuy(Callback<> callback = {});
    void getPickUpEventTopList(Callback<const Ref<XMO_PickUp_Active_Toplist>&> callback);
    void getPickUpEventTopListReward(Callback<const Ref<XMO_PickUp_Active_Toplist_Reward>&> callback);

    // Raised when the event's stage changes. An open window then reloads its tab, or closes with the event.
    Signal<PICKUP_EVENT_STAGE> signalStageChanged{"PickUpEventManager.signalStageChanged"};

private:
    void updateStageEnd();
    void updateBoxEnd();
    void updateUI();
    void onBuySucceed(const XMO_Get_Pickup_Active_Buy_Succeed& reply);
    void onBoxBuySucceed(const XMO_Get_Pickup_Active_Box_Buy_Succeed& reply);
    void onPurchaseRefused(const std::string& key, uint32_t price);

    Ref<XMO_Pickup_Active_Stage> _stage;
    Ref<XMO_Pickup_Active_Quest> _quest;
    Ref<XMO_PickUp_Active_Toplist_Reward> _topListReward;
    Countdown _stageEnd{0}, _boxEnd{0};
    std::optional<uint32_t> _seenStage;  // the stage that listeners of signalStageChanged know
};

inline PickUpEventManager& pickUpEvent() { return *PickUpEventManager::instance(); }
