#pragma once
#include "runtime/Error.h"

struct IAPManager {
    static void initProducts() { unbuilt("IAPManager.initProducts"); }
};
