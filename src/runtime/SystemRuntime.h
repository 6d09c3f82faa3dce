#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "runtime/Callback.h"
#include "runtime/DeviceTools.h"

union SDL_Event;

// What the program says of itself to the system.
struct Program {
    std::string version, bundleId;
    std::string folder;            // in the user's data, for all that it keeps
    std::filesystem::path assets;  // what it was installed with
    Agreement agreement;
};

// All that the operating system gives, for real; rt() while it stands.
class SystemRuntime {
public:
    explicit SystemRuntime(const Program& program);
    ~SystemRuntime();
    SystemRuntime(const SystemRuntime&) = delete;

    Listeners<const SDL_Event&> onEvent;  // all that SDL tells, for whoever shows the window

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
