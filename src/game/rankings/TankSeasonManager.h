#pragma once
#include <vector>

#include "data/Countdown.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct BattleActivityInfo;
struct XMO_Tank_Season_Info;
struct XMO_Tank_Toplist;
struct XMO_Tank_TopList_Reward;

// The tank championship: a season of battles that ranks the players by the flags they win.
class TankSeasonManager : public Single<TankSeasonManager>, public Tracked {
public:
    using RewardGroups = std::vector<std::vector<Ref<XMO_Tank_TopList_Reward>>>;

    static bool canShowMainEntrance() { return true; }
    // The season's next battle; null if none is scheduled.
    static Ref<BattleActivityInfo> getTankSeasonBattleInfo();

    void getSeasonInfo(Callback<> callback = {});
    void setSeasonInfo(const Ref<XMO_Tank_Season_Info>& info);
    void getSeasonTopList(Callback<> callback);  // shows the waiting indicator
    // Both are null before the first reply.
    const Ref<XMO_Tank_Season_Info>& season_info() const { return _season_info; }
    const Ref<XMO_Tank_Toplist>& top_list() const { return _top_list; }
    const RewardGroups& rewards() const { return _rewards; }
    // Puts all rewards for the same range of ranks or flags into one group. The groups are in the order of
    // their first rewards.
    static RewardGroups groupRewards(const std::vector<Ref<XMO_Tank_TopList_Reward>>& rewards);

    // Milliseconds until the last battle, the season's end and the loss of the cup; negative when past.
    int64_t seasonBattleEndTime() const { return _seasonBattleEndTime; }
    int64_t seasonEndTime() const { return _seasonEndTime; }
    int64_t seasonRewardEndTime() const { return _seasonRewardEndTime; }

    void update();

private:
    Ref<XMO_Tank_Season_Info> _season_info;
    Ref<XMO_Tank_Toplist> _top_list;
    RewardGroups _rewards;
    Countdown _seasonBattleEndTime{0}, _seasonEndTime{0}, _seasonRewardEndTime{0};
};

inline TankSeasonManager& tankSeason() { return *TankSeasonManager::instance(); }
