#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// Whether the game may use the phone's storage. The game never asks for the permission.
class CheckAndroidPermission : public OnDemand<CheckAndroidPermission>, public Tracked {
public:
    static constexpr const char *GRANTED = "granted", *DENIED = "denied", *UNKNOWN = "unknown";

    std::string getPermission() const;
    bool hasPermission() const { return getPermission() == GRANTED; }
};
