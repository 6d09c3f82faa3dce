#pragma once
#include "runtime/Error.h"

struct NotificationManager {
    static void createInstance() { unbuilt("NotificationManager.createInstance"); }
};
