#pragma once
#include "runtime/Error.h"

struct RoleManager {
    static void clean() { unbuilt("RoleManager.clean"); }
};
