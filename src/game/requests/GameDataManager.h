#pragma once
#include "runtime/base/Error.h"

struct GameDataManager {
    static void cleanAllRequest() { unbuilt("GameDataManager.cleanAllRequest"); }
};
