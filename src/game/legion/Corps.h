#pragma once
#include "runtime/base/Error.h"

struct Corps {
    static void initiate() { unbuilt("Corps.initiate"); }
};
