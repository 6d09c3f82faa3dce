#pragma once
#include <memory>
#include <string>

#include "runtime/display/Image.h"
#include "runtime/system/Application.h"
#include "runtime/system/DeviceTools.h"

// What the program says of itself to the system.
struct Program {
    std::string version, bundleId;
    std::string folder;  // in the user's data, for all that it keeps
    Agreement agreement;
    AskPlayer ask;  // for the agreement
    // For a desktop that plays a phone: the mouse is then a finger.
    DeviceKind device = DeviceKind::Desktop;
    std::function<void(const std::string& url)> browse;     // in place of the system's browser
    std::function<void(const std::string& url)> notOpened;  // there is none that opens it
    bool staysHere = false;  // no web request leaves this machine: LoopbackHttp
};

// All that the operating system gives, for real; rt() while it stands.
class SystemRuntime {
public:
    explicit SystemRuntime(const Program& program);
    ~SystemRuntime();
    SystemRuntime(const SystemRuntime&) = delete;

    // Whether a player can see a window here; without a display it opens all the same, unseen.
    bool hasDisplay() const;
    // In a box of the system's own, which waits for the player. It needs no runtime.
    static void tell(const std::string& title, const std::string& text);
    // Opens the window: from now on there are rt().stage, rt().stage3D and frames. Closing it ends the
    // program.
    void show(const std::string& title, int width, int height);
    Image picture();  // what it shows

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
