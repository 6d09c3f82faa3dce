#pragma once
#include <functional>
#include <string>

#include "runtime/system/Extensions.h"

// Device functions that exist on every system.
struct DeviceTools : Extension {
    static constexpr const char* Name = "com.yarrowingames.ane.tools.Tools";

    // The next two functions report their result later, in a status event whose code is the function's name.
    virtual void GetUserAgreement() = 0;  // reports "1" only if the player has agreed, else "0"
    virtual void GetNotchCount() = 0;

    // Comma-separated numbers; the first is the width that a notch takes, in pixels.
    virtual std::string GetNotchSize() = 0;
    virtual void NativeLog(const std::string& text) = 0;
    virtual std::string GetDevicesInfo() = 0;
};

struct Agreement {
    std::string version, text;
    std::string acceptedVersion;  // set on the command line, so that an unattended run needs no answer
};

// Shows the text. Later, calls `answer` with the player's decision. Throws Error if nothing can be shown.
using AskPlayer = std::function<void(const std::string& text, std::function<void(bool accepted)> answer)>;

// Returns the tools for desktops, which have no notches. They exit the program if the player declines the
// agreement.
Ref<DeviceTools> desktopTools(Agreement agreement, AskPlayer ask);
