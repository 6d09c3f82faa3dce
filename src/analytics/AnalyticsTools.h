#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/BattleInfo.h"
#include "shell/Single.h"

// Computes the values in the trackers' events. Until the profile is known, the values from it are 0, except
// getCurrentGameplayTime().
class AnalyticsTools : public OnDemand<AnalyticsTools> {
public:
    static uint32_t getRankLevel();
    static uint32_t getLevel();
    static uint32_t getDiamond();
    static uint64_t getFund();
    static uint32_t daysSinceInstall();
    static uint32_t totalBattlesPlayed();
    static uint32_t totalSession();
    static bool iapMade();
    static std::string getWinRate();  // "0.50"; "0" before the first battle

    static double getCurrentGameplayTime();  // total in seconds; NaN until the profile is known
    // "s", "m", "h" or "d" returns the number of whole units; any other format returns "1d 2h 3m 4s".
    static std::string getTimeMarkBySeconds(double seconds, std::string_view string_format = "default");
    static std::string getTime(int64_t msSince1970);  // the local date as YYYYMMDD
    // Returns the seconds since the last call, which may have been in an earlier run.
    static uint32_t refreshLastTankEventTime();
    static bool needLogDayChallenge();  // returns true once per local day

    static void pushBattleInfo(uint32_t battle_id, uint32_t map_id);  // called at the start of a battle
    static std::optional<std::string> getBattleMapNameByBattleID(uint32_t battle_id);

    static std::string getTankNameByModelID(uint32_t model_id);
    static uint32_t defaultTankId();  // 0 if there is none
    static std::string defaultTankName() { return getTankNameByModelID(defaultTankId()); }
    static std::string bestTankName();  // the owned tank with the highest serial number
    static uint32_t getUpgradeOriginalPrice(uint32_t type_id, uint32_t level);
    static bool isZadodTank(uint32_t model_id) { return model_id == 4; }
    static std::string upgradeTypeToName(uint32_t type);

private:
    static constexpr const char *LAST_TANK_EVENT_TIME = "last_tank_event.dt",
                                *FIRST_DAILY_CHALLENGE_TIME = "daily_challenge.dt";
    std::vector<BattleMapInfo> battleList;
};
