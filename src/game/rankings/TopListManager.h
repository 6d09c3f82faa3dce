#pragma once
#include "runtime/base/Error.h"

class TopListManager {
public:
    // `legionVsLegionTime` has come, and its season is not closed.
    static bool isLegionSeasonOpen() { return unbuilt("TopListManager.isLegionSeasonOpen"), false; }
};
