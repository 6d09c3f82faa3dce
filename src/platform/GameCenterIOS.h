#pragma once
#include "runtime/Error.h"

struct GameCenterIOS {
    static void init() { unbuilt("GameCenterIOS.init"); }
};
