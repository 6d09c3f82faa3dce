#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/system/Application.h"

class SystemRuntime;

// Runs the program, from the command line to the exit code. The defaults are those of the desktop version.
struct Launch {
    DeviceKind device = DeviceKind::Desktop;
    std::string bundleId = "com.yarrowingames.brakmoor";
    std::string folder = "brakmoor";  // within the user's data folder
    int width = 1280, height = 800;
    std::function<void()> equip;                         // adds the device's extensions to rt()
    std::function<void(const std::string& url)> browse;  // replaces the system's browser

    // Called when the window is open; can control the game in place of a player.
    std::function<void(SystemRuntime&)> play;

    int run(const std::vector<std::string>& words) const;  // returns the exit code
};
