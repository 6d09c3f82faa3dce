#pragma once
#include "runtime/Error.h"

struct IAP {
    static void init() { unbuilt("IAP.init"); }
};
