#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "data/BattleCodes.h"
#include "runtime/base/Ref.h"

struct XMO_Battle_Activity_Data_activitys_activity;
struct XMO_Battlefield_BattleServerInfo;
struct XMO_GameResult_200;
struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Single_Battle_Server_Info;
struct XMO_Team_Base_Battle_Server_Info;

// The server's address and the login data for one battle.
struct BattleServerInfo {
    uint32_t role_id = 0;
    uint32_t session_id = 0;
    std::string bs_ip;
    uint32_t bs_port = 0;
    uint32_t battle_type = 0;
    uint32_t role_battle_id = 0;  // identifies the battle, also in XMO_GameResult_200

    // `reply` answers a request to join. It doesn't contain the battle type.
    BattleServerInfo(const XMO_Battlefield_BattleServerInfo& reply, uint32_t battle_type);
    explicit BattleServerInfo(const XMO_Team_Base_Battle_Server_Info& push);
    explicit BattleServerInfo(const XMO_Single_Battle_Server_Info& push);
};

// One time slot of a battle activity, which is a battle that is only open at scheduled times. Times are the
// server's, in ms since 1970.
struct BattleActivityInfo {
    using Activity = XMO_Battle_Activity_Data_activitys_activity;
    Ref<Activity> date;
    std::string weekNumber;  // the weekdays as digits, Sunday being 0
    int64_t activityStartTime;
    uint32_t ticket;  // how often the player may still take part in the slot

    BattleActivityInfo(Ref<Activity> activity, int64_t startTime);

    uint32_t activityID() const;
    uint32_t total_ticket() const;
    int64_t activityEndTime() const;
    BATTLE_ACTIVE_EVENT_TYPE eventState() const;
    int64_t time() const;     // ms until the slot begins or, if it has begun, until it ends
    uint32_t map_id() const;  // the slots of a day use the activity's maps in turn
};

// The map of a battle that was played.
struct BattleMapInfo {
    uint32_t battle_id;
    uint32_t map_id;
};

// The result of a battle, as received.
struct GameResultInfo {
    Ref<XMO_GameResult_200> gameResultPackage;
};

// A new military rank or player level.
struct RankLevelUpInfo {
    uint32_t id;             // serial number of the message, needed to apply the rewards
    uint32_t upTime;         // for analytics
    uint32_t level_up_type;  // RANK_LEVEL_UP_TYPE
    uint32_t bonus_level;    // the new rank or level
    std::vector<Ref<XMO_Resources_Change>> bonus_list;

    RankLevelUpInfo(uint32_t id, const XMO_Level_Up_Bonus_200& bonus);
};
