#pragma once
#include <cstdint>
#include <random>
#include <string>

#include "runtime/base/Callback.h"

class EventLoop;

enum class DeviceKind { Desktop, Android, IOS };

// The running program as the operating system sees it. It starts active. On a desktop it is deactivated when
// its window is minimised or hidden, not when it loses the focus. When the player returns to the program,
// `activate` and `invoke` may both be raised, so a listener of both may be called twice.
class Application {
public:
    Listeners<> activate, invoke, deactivate, exiting;

    explicit Application(EventLoop& loop);
    virtual ~Application() = default;
    Application(const Application&) = delete;

    virtual std::string version() const = 0;
    virtual std::string bundleId() const = 0;
    virtual std::string language() const = 0;  // such as "en" or "zh-TW"
    virtual DeviceKind device() const = 0;
    void openUrl(const std::string& url);  // https and http only
    double random();                       // in [0, 1)
    void seed(uint64_t seed) { _random.seed(seed); }
    void exit(int code);  // ends the program after the current callback; `exiting` is raised once

protected:
    virtual void browse(const std::string& url) = 0;

private:
    EventLoop& _loop;
    std::mt19937_64 _random;
};

// Returns unused memory to the system; worthwhile between two loading steps.
void trimMemory();
// From now on a large block, such as a picture, goes back to the system when it is freed. Called at the
// program's start.
void returnLargeBlocksAtOnce();
