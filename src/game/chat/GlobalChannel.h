#pragma once
#include "runtime/base/Error.h"

struct GlobalChannel {
    static void initiate() { unbuilt("GlobalChannel.initiate"); }
};
