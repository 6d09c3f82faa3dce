#pragma once
#include "runtime/Error.h"

struct FlurryImp {
    static void init() { unbuilt("FlurryImp.init"); }
};
