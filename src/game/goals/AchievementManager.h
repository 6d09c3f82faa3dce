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

// Achievements: each type is a ladder of levels. The hall reports one level a type, and the state of the
// others follows from it.
class AchievementManager : public Single<AchievementManager>, public Tracked {
public:
    AchievementManager();

    const Ref<Rows<DB_NEW_ACHIEVEMENT>> NEW_ACHIEVEMENT;
    const Ref<Rows<DB_NEW_ACHIEVEMENT_TYPE>> NEW_ACHIEVEMENT_TYPE;
    uint32_t achievementPoint = 0, achievementTotalPoint = 0;

    // Both behind the waiting indicator. A refusal is shown, and `succeeded` does not come.
    void getAchievementList(Callback<> succeeded = {}, Callback<> failed = {});
    void getAchievementReward(uint32_t achievement_id, Callback<> succeeded = {});

    void setAchievement(const XMO_Achievement_Data& list);
    void getAchievementRewardSucceed(const XMO_Achievement_Get_Reward_Succeed_200& reply);
    void setAchievementFinish(const XMO_Achievement_Finish& push);
    void setAchievementLoginFinish(const XMO_Achievement_Login_Finish&);

    // One level for each type: those to be claimed, those in progress, those finished. A claim puts the next
    // level in the place of the one before.
    const std::vector<Ref<AchievementInfo>>& achievementViewInfos() const { return _achievementViewInfos; }
    Ref<AchievementInfo> getAchievementViewInfo(uint32_t type) const;
    void updateAchievementViewInfo();
    bool isClaimed(uint32_t achievement_id) const;  // as far as the last list and the claims since then tell

    // Levels reached whose window is still to come; only the first has a notification.
    std::deque<Ref<AchievementInfo>> achievementShowVector;
    void showAchievementFinish(const Ref<AchievementInfo>& level);
    void showNextAchievement();  // the window of the first has been opened

    bool hasUnlockedAchievement() const;
    bool checkachievementNew() const;  // a reward waits
    bool showUnlockAchievement();      // true if it has shown the notice now

private:
    std::vector<Ref<AchievementInfo>> _levels, _achievementViewInfos;
};

inline AchievementManager& achievements() { return *AchievementManager::instance(); }
