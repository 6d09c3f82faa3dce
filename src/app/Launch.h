#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/system/Application.h"

class SystemRuntime;

// The program from its command line to its end. As it stands it is the desktop's.
struct Launch {
    DeviceKind device = DeviceKind::Desktop;
    std::string bundleId = "com.yarrowingames.brakmoor";
    std::string folder = "brakmoor";  // in the user's data
    int width = 1280, height = 800;
    std::function<void()> equip;                         // adds the device's extensions to rt()
    std::function<void(const std::string& url)> browse;  // in place of the system's browser

    std::function<void(SystemRuntime&)> play;  // takes the player's place, once there is a window

    int run(const std::vector<std::string>& words) const;  // gives the exit code
};
