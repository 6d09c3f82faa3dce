#pragma once
#include <string>

#include "runtime/base/Error.h"

struct RoleManager {
    static void clean() { unbuilt("RoleManager.clean"); }
    static std::string localGameCenterNickname() {
        unbuilt("RoleManager.localGameCenterNickname");
        return {};
    }
};
