#pragma once
#include <cstdint>
#include <string>

#include "runtime/Callback.h"

enum class DeviceKind { Desktop, Android, IOS };

// The running program as the operating system sees it. It starts active. On a desktop it is deactivated when
// its window is minimised or hidden, not when it loses the focus. `invoke` may follow `activate` for one and
// the same return, so handlers must bear both.
struct Application {
    Listeners<> activate, invoke, deactivate, exiting;

    virtual ~Application() = default;
    virtual std::string version() const = 0;
    virtual std::string bundleId() const = 0;
    virtual std::string language() const = 0;  // "en", "zh-TW"
    virtual DeviceKind device() const = 0;
    virtual void openUrl(const std::string& url) = 0;  // https and http only
    virtual double random() = 0;                       // in [0, 1)
    virtual void seed(uint64_t seed) = 0;
    virtual void exit(int code) = 0;  // after the current callback; `exiting` is told once
};
