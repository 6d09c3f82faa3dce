#pragma once
#include <functional>
#include <string>

#include "runtime/system/Extensions.h"

// Device functions that exist on every system.
struct DeviceTools : Extension {
    static constexpr const char* Name = "com.yarrowingames.ane.tools.Tools";

    // Both answer later, by a status event named like the function.
    virtual void GetUserAgreement() = 0;  // "1" once the player has agreed, never by default; else "0"
    virtual void GetNotchCount() = 0;

    // Comma-separated numbers; the first is the width that a notch takes, in pixels.
    virtual std::string GetNotchSize() = 0;
    virtual void NativeLog(const std::string& text) = 0;
    virtual std::string GetDevicesInfo() = 0;
};

struct Agreement {
    std::string version, text;
    std::string acceptedVersion;  // from the command line, for unattended runs
};

// Shows the text and reports, on a later turn, whether the player accepts. Throws Error if nothing can be
// shown.
using AskPlayer = std::function<void(const std::string& text, std::function<void(bool accepted)> answer)>;

// For desktops, which have no notches. Exits the program if the player declines the agreement.
Ref<DeviceTools> desktopTools(Agreement agreement, AskPlayer ask);
