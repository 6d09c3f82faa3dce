#pragma once
#include <cstdint>
#include <vector>

#include "runtime/base/Ref.h"

struct XMO_BC_DynamicGameInfo_infos_team_info;

// The state of the whole battle, as last reported by the server.
struct GameplayWorldStatisticObject {
    using Team = XMO_BC_DynamicGameInfo_infos_team_info;

    int32_t FAKTotalCnt = 0;        // diamonds or fund (both currencies) to be found in "find and keep"
    uint32_t domination_state = 0;  // DOMINATION_STATE
    std::vector<Ref<Team>> team;

    void init(int32_t total, std::vector<Ref<Team>> teams) {
        FAKTotalCnt = total;
        team = std::move(teams);
    }
};
