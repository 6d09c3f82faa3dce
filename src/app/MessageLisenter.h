#pragma once
#include "runtime/Error.h"

struct MessageLisenter {
    static void initiate() { unbuilt("MessageLisenter.initiate"); }
};
