#pragma once
#include "runtime/Error.h"
#include "runtime/PhoneExtensions.h"
#include "runtime/Runtime.h"

struct ServerNotification {
    static bool isSupported() {
        auto* notices = rt().extensions.find<PushNotices>(PushNotices::Name);
        return notices && notices->isSupported();
    }
    static void removeAllNotices() { unbuilt("ServerNotification.removeAllNotices"); }
};
