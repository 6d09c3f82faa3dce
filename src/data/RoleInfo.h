#pragma once
#include <cstdint>
#include <string>

// A role on the server, as it is offered when accounts are bound.
struct RoleInfo {
    uint32_t roleID = 0;  // 0: none
    std::string nickName;
    uint32_t level = 0, rankLevel = 0;
    std::string gcID, gcNickName;  // the account of the platform's game service, empty when unbound
    std::string nationality;
};

// A reward for the places of a ranking at the season's end.
struct SeasonBonusInfo {
    uint32_t start_index = 0, end_index = 0;
    uint32_t reward_type = 0;      // REWARD_TYPE
    uint32_t reward_sub_type = 0;  // its model
    uint32_t reward_number = 0;
    uint32_t reward_mode = 0;  // TANK_SEASON_REWARD_MODE
};
