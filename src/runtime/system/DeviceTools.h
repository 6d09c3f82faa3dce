#pragma once
#include <functional>
#include <string>

#include "runtime/system/Extensions.h"

// The device's own tools.
struct DeviceTools : Extension {
    static constexpr const char* Name = "com.yarrowingames.ane.tools.Tools";

    // Both answer under their own names.
    virtual void GetUserAgreement() = 0;  // "1" once the player has agreed, never by default; else "0"
    virtual void GetNotchCount() = 0;

    virtual std::string GetNotchSize() = 0;  // numbers and commas; the first is what a notch takes, in pixels
    virtual void NativeLog(const std::string& text) = 0;
    virtual std::string GetDevicesInfo() = 0;
};

struct Agreement {
    std::string version, text;
    std::string acceptedVersion;  // by the command line, for a run that nobody watches
};

// Shows the text and answers, on a later turn, whether the player accepts; an Error where nothing can be
// shown.
using AskPlayer = std::function<void(const std::string& text, std::function<void(bool accepted)> answer)>;

// A desktop has no notches. Who declines the agreement ends the program.
Ref<DeviceTools> desktopTools(Agreement agreement, AskPlayer ask);
