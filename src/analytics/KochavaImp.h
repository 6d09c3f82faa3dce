#pragma once
#include "runtime/base/Error.h"

struct KochavaImp {
    static void init() { unbuilt("KochavaImp.init"); }
};
