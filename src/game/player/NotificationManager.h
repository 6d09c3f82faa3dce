#pragma once
#include <deque>
#include <optional>
#include <variant>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

class RewardDisplay;
struct AchievementInfo;
struct RankLevelUpInfo;
struct XMO_Interface;

// Something to show to the player. What `param1` contains depends on the type.
struct Notification {
    enum Type : uint32_t {
        SERVER_NOTICE = 0,  // `param1` is an XMO_Server_Notice
        SALES_PROMOTION = 1,
        JOIN_LEAVE_ARMY = 3,
        // `param1` is a Callback<> that switches the open chat to the legion's page. It does nothing if the
        // chat has been closed in the meantime.
        REFRESH_ARMY = 4,
        CHAT_BLOCKED = 5,
        SHOW_HIGHTLIGHT = 6,  // `param1` is a RewardDisplay
        FACEBOOK_SHARE_SUCCEED = 7,
        FACEBOOK_SHARE_FAILED = 8,
        SERVER_BONUS = 9,  // `param1` is an XMO_Server_Bonus_200
        BIND_ACCOUNT = 11,
        GOLD_TANK = 12,      // `param1` is an XMO_Got_Super_Tank
        RANK_LEVEL_UP = 13,  // `param1` is a RankLevelUpInfo
        ACHIEVEMENT = 14,    // `param1` is an AchievementInfo
        SHOW_TASK = 15,
        ACHIEVEMENT_LOGIN = 16,
        SHOW_NEED_BIND_GC = 17,
        SHOW_STATISTICS = 18,
        SHOW_SIGN = 20,
        VIP_LEVEL_UP = 21,  // `param1` is the elite level
        SHOW_VIP_TIP = 23,
        SHOW_ACHIEVEMENT = 24,
        SHOW_PACKAGE_SALE = 25,
        SHOW_IAP_TANK = 26,
        SHOW_CHALLENGE_MODE = 27,
        SHOW_LOGIN_BOUNS = 28,
        SHOW_PICKUP = 29,
        ACCOUNT = 30,  // `param1` is a Callback<>, which opens a dialog about the device's account
    };
    enum Priority : uint32_t {
        PRIORITY_LOW,
        PRIORITY_NORMAL,
        PRIORITY_HIGH,
        PRIORITY_VERY_HIGH,
        PRIORITY_TOP
    };

    Type type;
    Priority priority = PRIORITY_NORMAL;
    std::variant<std::monostate, uint32_t, Ref<XMO_Interface>, Ref<RewardDisplay>, Ref<RankLevelUpInfo>,
                 Ref<AchievementInfo>, Callback<>>
        param1 = {};
};

// The lobby's queue of notifications. It shows one at a time, by priority, and only when no other dialog is
// open.
//
//     notifications().pushNotification({Notification::VIP_LEVEL_UP, Notification::PRIORITY_TOP, level});
class NotificationManager : public OnDemand<NotificationManager> {
public:
    void pushNotification(Notification notification);     // behind those of the same priority
    void unshiftNotification(Notification notification);  // in front of those of the same priority
    void pushUnlessQueued(Notification notification);     // unless its type is queued already
    void pushInstead(Notification notification);          // replaces all queued ones of its type
    std::optional<Notification> popNotification();
    bool hasNotification() const { return !_pendingNotifications.empty(); }
    bool hasNotificationByType(Notification::Type type) const;

    // Called in each frame of the lobby. Shows at most one notification, with at least the priority `lowest`.
    void update(Notification::Priority lowest = Notification::PRIORITY_NORMAL);
    // The value that the lobby passes as `lowest`. It depends on whether the garage hub page or the result
    // page is open.
    static Notification::Priority lowestPriority(bool bottomPage, bool resultPage);

private:
    bool mayShow(Notification::Priority lowest) const;
    void show(const Notification& notification);

    std::deque<Notification> _pendingNotifications;  // sorted by descending priority
};

inline NotificationManager& notifications() { return *NotificationManager::instance(); }
