#pragma once
#include <vector>

#include "data/OfferInfo.h"
#include "shell/Single.h"

struct XMO_Notices_Left_time;

// Schedules the device's notifications that appear while the game is in the background.
class LocalNotificationManager : public OnDemand<LocalNotificationManager> {
public:
    void setNoticesLeftTime(const XMO_Notices_Left_time& message);  // the game hall's weekly notices
    void pushLoaclNotification();

private:
    std::vector<NoticeInfo> noticeList;
};
