#pragma once
#include "runtime/Error.h"

struct LogReceiver {
    static void initLoadingStartTime() { unbuilt("LogReceiver.initLoadingStartTime"); }
};
