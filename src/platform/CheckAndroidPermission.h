#pragma once
#include "runtime/system/PhoneExtensions.h"
#include "shell/Single.h"

// Whether the player lets the game use the phone's storage.
class CheckAndroidPermission : public OnDemand<CheckAndroidPermission>, public Tracked {
public:
    static constexpr const char *GRANTED = "granted", *DENIED = "denied", *UNKNOWN = "unknown";
    CheckAndroidPermission();

    bool onCheck = false;  // he is being asked
    std::string getPermission() const { return _permission ? _permission->status() : UNKNOWN; }
    bool hasPermission() const { return getPermission() == GRANTED; }
    void requestPermission();
    uint32_t requestCount() const { return _requestCount; }

private:
    StoragePermission* const _permission;
    uint32_t _requestCount = 0;
};
