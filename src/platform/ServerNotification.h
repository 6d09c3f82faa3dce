#pragma once
#include "runtime/base/Error.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"

struct ServerNotification {
    static bool isSupported() {
        auto* notices = rt().extensions.find<PushNotices>(PushNotices::Name);
        return notices && notices->isSupported();
    }
    static void removeAllNotices() { unbuilt("ServerNotification.removeAllNotices"); }
};
