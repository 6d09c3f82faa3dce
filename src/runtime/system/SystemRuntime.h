#pragma once
#include <memory>
#include <string>

#include "runtime/display/Image.h"
#include "runtime/system/Application.h"
#include "runtime/system/DeviceTools.h"

// What SystemRuntime needs to know about the program.
struct Program {
    std::string version, bundleId;
    std::string folder;  // the name of the program's folder in the user's data
    Agreement agreement;
    AskPlayer ask;  // shows the agreement
    // A desktop can also simulate a phone; the mouse then acts as a finger.
    DeviceKind device = DeviceKind::Desktop;
    std::function<void(const std::string& url)> browse;          // replaces the system's browser
    std::function<void(const std::string& url)> onBrowseFailed;  // called when no browser opens the URL
    bool loopbackOnly = false;  // no web request leaves this machine (see LoopbackHttp)
};

// The real Runtime, which rt() returns while this object exists.
class SystemRuntime {
public:
    explicit SystemRuntime(const Program& program);
    ~SystemRuntime();
    SystemRuntime(const SystemRuntime&) = delete;

    // Returns whether a player can see a window here. Without a display the window still opens, but
    // invisibly.
    bool hasDisplay() const;
    // Shows a message box of the system and waits until the player closes it. Needs no runtime.
    static void tell(const std::string& title, const std::string& text);
    // Opens the window. From then on rt().stage and rt().stage3D exist, and frames are drawn. Closing the
    // window ends the program.
    void show(const std::string& title, int width, int height);
    Image picture();  // a screenshot of the window's contents

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
