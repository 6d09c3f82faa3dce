#pragma once
#include "runtime/system/PhoneExtensions.h"
#include "shell/Single.h"

// Whether the player lets the game use the phone's storage. The game never asks him for it.
class CheckAndroidPermission : public OnDemand<CheckAndroidPermission>, public Tracked {
public:
    static constexpr const char *GRANTED = "granted", *DENIED = "denied", *UNKNOWN = "unknown";
    CheckAndroidPermission();

    std::string getPermission() const { return _permission ? _permission->status() : UNKNOWN; }
    bool hasPermission() const { return getPermission() == GRANTED; }

private:
    StoragePermission* const _permission;
};
