/*
 * Holds one static function that only passes its own name to unbuilt().
 */
#pragma once
#include "runtime/Error.h"

struct TankInfoManager {
    static void init() { unbuilt("TankInfoManager.init"); }
};
