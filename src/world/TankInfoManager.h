#pragma once
#include "runtime/base/Error.h"

struct TankInfoManager {
    static void init() { unbuilt("TankInfoManager.init"); }
};
