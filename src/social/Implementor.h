#pragma once
#include "runtime/base/Error.h"

struct Implementor {
    static void syncServerFinish() { unbuilt("Implementor.syncServerFinish"); }
};
