#pragma once
#include "runtime/base/Error.h"

struct IAPManager {
    static void initProducts() { unbuilt("IAPManager.initProducts"); }
};
