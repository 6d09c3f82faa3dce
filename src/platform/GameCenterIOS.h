#pragma once
#include "runtime/base/Error.h"

struct GameCenterIOS {
    static void init() { unbuilt("GameCenterIOS.init"); }
};
