#pragma once
#include <map>

#include "data/Countdown.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Daily_Quest;
struct XMO_Daily_Quest_Active_Get_Reward_Succeed;
struct XMO_Daily_Quest_Get_Reward_Succeed;
struct XMO_Daily_Quest_Info;
struct XMO_Daily_Quest_Progress;

// The daily quests, the activity points that they earn, and the boxes that these points unlock.
class QuestManager : public Single<QuestManager>, public Tracked {
public:
    void update();

    void getQuest(Callback<> callback = {});  // requests the day's list
    bool isSendGetQuest() const;              // true while getQuest() waits for its reply

    void setQuest(const Ref<XMO_Daily_Quest_Info>& list);
    void setQuestPress(const XMO_Daily_Quest_Progress& push);
    void setActivePoint(uint32_t points);

    void getQuestReward(uint32_t quest_id);
    void getActiveReward(uint32_t active_id);

    const Ref<XMO_Daily_Quest_Info>& quest() const { return _quest; }  // null until the first list
    int64_t questEndTime() const { return _end; }                      // ms left
    bool hasUnlockedQuest() const;
    // Returns `progress` plus the seconds since the game server last reported it.
    uint32_t getOnlineTimeProgress(uint32_t quest_id, uint32_t progress) const;
    // Progress including the time online since the last report from the game server.
    uint32_t progressOf(const XMO_Daily_Quest& quest) const;
    void sortQuest();  // completed quests first, then those closest to their target

    uint32_t getCanGetQuest() const { return canGetQuest() + getCanGetOnlyQuest(); }
    uint32_t canGetQuest() const;         // quests that are completed according to the server's report
    uint32_t getCanGetOnlyQuest() const;  // quests completed since that report, by staying online
    uint32_t canGetActive() const;        // the number of boxes that can be opened

    // The values that the quest tab showed last. Its progress bars are animated from them to the new values.
    std::map<uint32_t, uint32_t> readQuest;  // progress by quest id
    uint32_t readActive = 0;

private:
    void onGetQuestRewardSucceed(const XMO_Daily_Quest_Get_Reward_Succeed& reply);
    void onGetActiveRewardSucceed(const XMO_Daily_Quest_Active_Get_Reward_Succeed& reply);

    Ref<XMO_Daily_Quest_Info> _quest;
    Countdown _end{0};
    std::map<uint32_t, int64_t> _questTimeStamps;  // by quest id: when its time online was last reported
};

inline QuestManager& quests() { return *QuestManager::instance(); }
