#pragma once
#include "runtime/base/Error.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"

struct ServerNotification {
    static bool isSupported() {
        auto* notices = rt().extensions.find<PushNotices>(PushNotices::Name);
        return notices && notices->isSupported();
    }
    static void pushNotice(const std::string& /*title*/, const std::string& /*text*/, int64_t /*seconds*/) {
        unbuilt("ServerNotification.pushNotice");
    }
    static void removeAllNotices() { unbuilt("ServerNotification.removeAllNotices"); }
    static void init() { unbuilt("ServerNotification.init"); }
    static void sendNotificationToken() { unbuilt("ServerNotification.sendNotificationToken"); }
    static void removeBadgeValue() { unbuilt("ServerNotification.removeBadgeValue"); }
    static void setIsAppInForeground(bool) { unbuilt("ServerNotification.setIsAppInForeground"); }
};
