#pragma once
#include "runtime/base/Error.h"

struct IAP {
    static void init() { unbuilt("IAP.init"); }
};
