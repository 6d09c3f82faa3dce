#pragma once
#include "runtime/Error.h"

struct GlobalChannel {
    static void initiate() { unbuilt("GlobalChannel.initiate"); }
};
