#pragma once
#include "runtime/base/Error.h"

struct FlurryImp {
    static void init() { unbuilt("FlurryImp.init"); }
};
