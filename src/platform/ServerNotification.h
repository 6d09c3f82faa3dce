#pragma once
#include <cstdint>
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// Notifications that a phone shows while the game isn't running: those of the game server, and those
// scheduled by the game. Does nothing before init(), or if the device doesn't support them.
class ServerNotification : public OnDemand<ServerNotification>, public Tracked {
public:
    enum Recurrence { RECURRENCE_NONE, RECURRENCE_DAILY, RECURRENCE_WEEK, RECURRENCE_MONTH, RECURRENCE_YEAR };

    static bool isSupported();
    static void init();                   // call it after a sign-in; only the first call counts
    static void sendNotificationToken();  // the game server sends notifications to this token

    static void pushNotice(const std::string& title, const std::string& text, int64_t seconds = 1,
                           Recurrence recurrence = RECURRENCE_NONE, int badge = -1);
    static void removeAllNotices();
    static void removeBadgeValue();
    static void setIsAppInForeground(bool inForeground);

private:
    template <class Action>
    void attempt(const Action& action) const;

    bool _isReady = false;
    std::string token;  // must never be logged
    uint32_t id = 1;    // id of the next notification
};
