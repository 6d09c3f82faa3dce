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

    // Null until the first reply. A fetch replaces the record, so screens ask here each time.
    const Ref<XMO_Pickup_Active_Stage>& stage() const { return _stage; }
    const Ref<XMO_Pickup_Active_Quest>& quest() const { return _quest; }
    int64_t stageEndTime() const { return _stageEnd; }  // ms, like the next
    int64_t boxEndTime() const { return _boxEnd; }
    bool stageEnds() const;  // else there is nothing to count down
    bool boxesRenew() const;

    bool canShowEntrance() const;
    bool canShowNotification() const;  // once a day
    void saveNotificationShowDay();

    // These two join a request in flight. Offline nothing is asked, and the callback does not come.
    void getPickUpEventStage(Callback<> callback = {});
    void getPickUpEventQuest(Callback<const Ref<XMO_Pickup_Active_Quest>&> callback = {},
                             bool use_cache = true);

    // Behind the waiting indicator; the callback comes after a success only.
    void getPickUpEventReward(uint32_t quest_id, Callback<> callback = {});
    void getPickUpEventBuy(Callback<> callback = {});  // all rewards not taken, once collecting is over
    void getPickUpEventBoxBuy(Callback<> callback = {});
    void getPickUpEventTopList(Callback<const Ref<XMO_PickUp_Active_Toplist>&> callback);
    void getPickUpEventTopListReward(Callback<const Ref<XMO_PickUp_Active_Toplist_Reward>&> callback);

    // The open window is entered again on its tab, or closed with the event.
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
    std::optional<uint32_t> _seenStage;  // the one that the screens were built for
};

inline PickUpEventManager& pickUpEvent() { return *PickUpEventManager::instance(); }
