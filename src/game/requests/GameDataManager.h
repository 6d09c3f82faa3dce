#pragma once
#include "runtime/Error.h"

struct GameDataManager {
    static void cleanAllRequest() { unbuilt("GameDataManager.cleanAllRequest"); }
};
