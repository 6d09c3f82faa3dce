#pragma once
#include <functional>
#include <string>

#include "runtime/Extensions.h"

// The device's own tools, "com.yarrowingames.ane.tools.Tools". Answers come on a later turn, as an event code
// and a level, the form that every extension answers in.
struct DeviceTools : Extension {
    static constexpr const char* Name = "com.yarrowingames.ane.tools.Tools";

    std::function<void(std::string code, std::string level)> onStatus;

    virtual void
    GetUserAgreement() = 0;  // "1" once the player has agreed, never by default; "0" when declined
    virtual void GetNotchCount() = 0;
    virtual void GetNotchSize() = 0;
    virtual void GotoSetting() = 0;
    virtual void NativeLog(const std::string& text) = 0;
    virtual std::string GetDevicesInfo() = 0;
};
