#pragma once
#include <vector>

#include "data/OfferInfo.h"
#include "shell/Single.h"

struct XMO_Notices_Left_time;

// Schedules the device's notifications that appear while the game is in the background.
class LocalNotificationManager : public OnDemand<LocalNotificationManager> {
public:
    // Stores when the game server's weekly notices are due.
    void setNoticesLeftTime(const XMO_Notices_Left_time& message);
    void pushLoaclNotification();

private:
    std::vector<NoticeInfo> noticeList;
};
