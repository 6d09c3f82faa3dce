#pragma once
#include "runtime/base/Error.h"

struct LogReceiver {
    static void initLoadingStartTime() { unbuilt("LogReceiver.initLoadingStartTime"); }
};
