#pragma once
#include <string>
#include <vector>

#include "data/Countdown.h"
#include "data/Rows.h"

struct DB_LAND_INFO;
struct DB_LAND_REWARD_CONTENT;
struct XMO_Land_Info;
struct XMO_Land_War_Stage;
struct XMO_Land_War_Tank;

// The stage of the land war in one zone.
struct LandWarStageInfo {
    Ref<XMO_Land_War_Stage> xmo;
    Countdown endTime, nextStartTime, nextKnockTime, finalEndTime;

    explicit LandWarStageInfo(Ref<XMO_Land_War_Stage> stage);

    // The countdown that every screen shows: to the end of the running stage or, if none is running, to the
    // start of the next stage.
    struct Shown {
        uint32_t stage;   // LAND_WAR_STAGE_TYPE
        const char* key;  // text key
        int64_t left;
    };
    Shown shown() const;
};

// A tank that the player can't use freely. If `land_id` is 0, it is locked in the headquarters until
// `endTime`; otherwise it may only be used in battles for that land.
struct LandWarTankLockInfo {
    Ref<XMO_Land_War_Tank> xmo;
    Countdown endTime;
    explicit LandWarTankLockInfo(Ref<XMO_Land_War_Tank> tank);
};

// One land of the world map.
struct LandWarLandInfo {
    Row<DB_LAND_INFO> land_db;
    Ref<XMO_Land_Info> land_xmo;                           // null until received
    std::vector<Row<DB_LAND_REWARD_CONTENT>> land_reward;  // what its owner gets each day

    explicit LandWarLandInfo(Row<DB_LAND_INFO> row);
    uint32_t id() const;
    uint32_t land_win_point() const;
};

// The teams that the player's legion has registered for a land.
struct LandWarBattleInfo {
    uint32_t land_id;
    uint32_t leader_number;
    uint32_t leader_max;
    bool in_team;  // the player is one of the leaders
};

// The leader of one of the teams that the player's legion has registered for a land.
struct LandWarBattleDetailInfo {
    uint32_t role_id;
    std::string role_name;
    uint32_t tank_model_id;
    uint32_t land_win_point = 0;
    bool need_show_land_win_point = false;
};
