#pragma once
#include "runtime/Error.h"

struct Implementor {
    static void syncServerFinish() { unbuilt("Implementor.syncServerFinish"); }
};
