#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Interface;

// Carries the records of Log to the game hall, and keeps those that are made while it is offline.
class LogReceiver : public OnDemand<LogReceiver> {
public:
    LogReceiver();
    static void initLoadingStartTime();  // at the start, and at each return to the splash screen

    void sendMessage(Ref<XMO_Interface> record);
    void update();  // sends what has waited, every 15 seconds

private:
    friend struct Log;
    template <class Record>
    void sendOfVisit(Ref<Record> record);

    std::vector<Ref<XMO_Interface>> xmoVector;  // oldest first
    int64_t lastCheckUpdateTime;
    int64_t _loadingStartTime = 0;
    bool _needSendLoadingTime = false;

    // The last visit to the store; leaving it clears neither.
    std::string store_id;
    int64_t enter_store_time = 0;
    bool needLogShowPackage = false;
};
