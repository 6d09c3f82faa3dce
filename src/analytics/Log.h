#pragma once
#include "runtime/base/Error.h"

struct Log {
    static void createInstance() { unbuilt("Log.createInstance"); }
    static void dispatchStartUpEvent() { unbuilt("Log.dispatchStartUpEvent"); }
    static void pushNetErrorLog() { unbuilt("Log.pushNetErrorLog"); }
    static void pushBattleNetErrorLog() { unbuilt("Log.pushBattleNetErrorLog"); }
};
