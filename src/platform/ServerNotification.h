#pragma once
#include <cstdint>
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// The notices that a phone shows while the game is away: the game hall's, and those that the game leaves
// behind. Nothing happens before `init`, nor on a device without them.
class ServerNotification : public OnDemand<ServerNotification>, public Tracked {
public:
    enum Recurrence { RECURRENCE_NONE, RECURRENCE_DAILY, RECURRENCE_WEEK, RECURRENCE_MONTH, RECURRENCE_YEAR };

    static bool isSupported();
    static void init();                   // after a sign-in; once a run
    static void sendNotificationToken();  // by which the game hall reaches this device

    static void pushNotice(const std::string& title, const std::string& text, int64_t seconds = 1,
                           Recurrence recurrence = RECURRENCE_NONE, int badge = -1);
    static void removeAllNotices();
    static void removeBadgeValue();
    static void setIsAppInForeground(bool inForeground);

private:
    template <class Action>
    void attempt(const Action& action) const;

    bool _isReady = false;
    std::string token;  // never to be logged
    uint32_t id = 1;    // of the next notice
};
