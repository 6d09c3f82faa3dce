#pragma once
#include "runtime/base/Error.h"

struct FuseboxxImp {
    static void initiate() { unbuilt("FuseboxxImp.initiate"); }
    static void init() { unbuilt("FuseboxxImp.init"); }
};
