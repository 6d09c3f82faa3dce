#pragma once
#include "runtime/base/Error.h"

struct MessageLisenter {
    static void initiate() { unbuilt("MessageLisenter.initiate"); }
};
