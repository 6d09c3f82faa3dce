#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// Whether the player lets the game use the phone's storage. The game never asks him for it.
class CheckAndroidPermission : public OnDemand<CheckAndroidPermission>, public Tracked {
public:
    static constexpr const char *GRANTED = "granted", *DENIED = "denied", *UNKNOWN = "unknown";

    std::string getPermission() const;
    bool hasPermission() const { return getPermission() == GRANTED; }
};
