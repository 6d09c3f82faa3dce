#pragma once
#include <deque>
#include <vector>

#include "data/GoalInfo.h"
#include "data/Rows.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Achievement_Data;
struct XMO_Achievement_Finish;
struct XMO_Achievement_Get_Reward_Succeed_200;
struct XMO_Achievement_Login_Finish;

// Achievements. Each type has several levels. The game server reports one level per type, and the state of
// the others is derived from it.
class AchievementManager : public Single<AchievementManager>, public Tracked {
public:
    AchievementManager();

    const Ref<Rows<DB_NEW_ACHIEVEMENT>> NEW_ACHIEVEMENT;
    const Ref<Rows<DB_NEW_ACHIEVEMENT_TYPE>> NEW_ACHIEVEMENT_TYPE;
    uint32_t achievementPoint = 0, achievementTotalPoint = 0;

    // These requests show the waiting indicator. If refused, they show a dialog and don't call `succeeded`.
    void getAchievementList(Callback<> succeeded = {}, Callback<> failed = {});
    void getAchievementReward(uint32_t achievement_id, Callback<> succeeded = {});

    void setAchievement(const XMO_Achievement_Data& list);
    void getAchievementRewardSucceed(const XMO_Achievement_Get_Reward_Succeed_200& reply);
    void setAchievementFinish(const XMO_Achievement_Finish& push);
    void setAchievementLoginFinish(const XMO_Achievement_Login_Finish&);

    // One level for each type: first those that can be claimed, then those in progress, then finished ones.
    // After a claim, the type's next level takes the same position.
    const std::vector<Ref<AchievementInfo>>& achievementViewInfos() const { return _achievementViewInfos; }
    Ref<AchievementInfo> getAchievementViewInfo(uint32_t type) const;
    void updateAchievementViewInfo();
    bool isClaimed(uint32_t achievement_id) const;  // according to the last list and the claims since then

    // Reached levels whose window has not been shown yet. Only the first one has a notification.
    std::deque<Ref<AchievementInfo>> achievementShowVector;
    void showAchievementFinish(const Ref<AchievementInfo>& level);
    // Removes the first level, whose window has just opened, and queues the notification about the next one.
    void showNextAchievement();

    bool hasUnlockedAchievement() const;
    bool checkachievementNew() const;  // a reward can be claimed
    // Tells the player once that achievements are unlocked. Returns false if there was nothing to tell.
    bool showUnlockAchievement();

private:
    std::vector<Ref<AchievementInfo>> _levels, _achievementViewInfos;
};

inline AchievementManager& achievements() { return *AchievementManager::instance(); }
