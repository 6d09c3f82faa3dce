#pragma once
#include "runtime/Error.h"

struct Corps {
    static void initiate() { unbuilt("Corps.initiate"); }
};
