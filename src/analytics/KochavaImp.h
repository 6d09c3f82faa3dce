#pragma once
#include "runtime/Error.h"

struct KochavaImp {
    static void init() { unbuilt("KochavaImp.init"); }
};
