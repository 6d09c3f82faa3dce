#pragma once
#include "runtime/Error.h"

struct FuseboxxImp {
    static void initiate() { unbuilt("FuseboxxImp.initiate"); }
    static void init() { unbuilt("FuseboxxImp.init"); }
};
