#pragma once
#include <cstdint>
#include <string>

// A player's role on the server, as shown when the player binds or switches accounts.
struct RoleInfo {
    uint32_t roleID = 0;  // 0: none
    std::string nickName;
    uint32_t level = 0, rankLevel = 0;
    std::string gcID, gcNickName;  // the account of the platform's game service, empty when unbound
    std::string nationality;
};
