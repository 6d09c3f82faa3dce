#pragma once
#include "runtime/base/Error.h"

struct NotificationManager {
    static void createInstance() { unbuilt("NotificationManager.createInstance"); }
};
