#pragma once
#include "data/Countdown.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Challenge_Quest_Box_Obtain_Succeed;
struct XMO_Challenge_Quest_List;
struct XMO_Challenge_Quest_Score;

// The event challenge: the player earns points in battles that are open at set times, and the points open
// boxes with rewards.
class ActiveChallengeManager : public Single<ActiveChallengeManager>, public Tracked {
public:
    void update();

    // If a request is already pending, its reply also serves this call. While offline, nothing is sent and
    // `callback` is never called.
    void getChallenge(Callback<> callback = {});
    bool onGetChallenge() const;  // a request is in flight
    void getActiveReward(uint32_t box_id);

    void setQuest(const Ref<XMO_Challenge_Quest_List>& list);
    void changeActiveChallengeData(const XMO_Challenge_Quest_Score& push);

    const Ref<XMO_Challenge_Quest_List>& quest() const { return _quest; }  // null until the first list
    int64_t questEndTime() const { return _end; }                          // ms left
    bool hasUnlockedChallenge() const;
    bool getCanGetBox() const;
    uint32_t newProcess = 0;  // the points that the tab's progress bar showed last

private:
    void onGetActiveRewardSucceed(const XMO_Challenge_Quest_Box_Obtain_Succeed& reply);

    Ref<XMO_Challenge_Quest_List> _quest;
    Countdown _end{0};
};

inline ActiveChallengeManager& challenges() { return *ActiveChallengeManager::instance(); }
