#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Interface;

// Sends the records of Log to the game server, and queues them while offline.
class LogReceiver : public OnDemand<LogReceiver> {
public:
    LogReceiver();
    static void initLoadingStartTime();  // called at the start, and at each return to the splash screen

    void sendMessage(Ref<XMO_Interface> record);
    void update();  // sends the queued records every 15 seconds

private:
    friend struct Log;
    template <class Record>
    void sendOfVisit(Ref<Record> record);

    std::vector<Ref<XMO_Interface>> xmoVector;  // oldest first
    int64_t lastCheckUpdateTime;
    int64_t _loadingStartTime = 0;
    bool _needSendLoadingTime = false;

    // The last visit to the store; not reset when leaving it.
    std::string store_id;
    int64_t enter_store_time = 0;
    bool needLogShowPackage = false;
};
