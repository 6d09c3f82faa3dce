/*
 * Answers a game's questions about its device on a desktop, and settles the user agreement before
 * the game starts. Requests that are answered through `tell` are posted to the event loop, while
 * the others return their result directly. An agreement that is already accepted is confirmed at
 * once; otherwise the player is asked, and a refusal ends the program.
 */
#include <sys/utsname.h>

#include "runtime/base/Error.h"
#include "runtime/system/DeviceTools.h"
#include "runtime/system/Runtime.h"

namespace {

class DesktopTools : public DeviceTools, public Tracked {
public:
    DesktopTools(Agreement agreement, AskPlayer ask)
        : _agreement(std::move(agreement)), _ask(std::move(ask)) {}

    void GetUserAgreement() override { rt().loop.post(Callback<>(this, &DesktopTools::findAgreement)); }
    void GetNotchCount() override {
        rt().loop.post(Callback<>(this, [this] { tell("GetNotchCount", "0"); }));
    }
    std::string GetNotchSize() override { return "0,0"; }
    void NativeLog(const std::string& text) override { logLine(text); }
    std::string GetDevicesInfo() override {
        utsname system{};
        uname(&system);
        return std::string(system.sysname) + " " + system.machine;
    }

private:
    void findAgreement() {
        // Versions must match exactly: if "2" is stored and the agreement is now "3", the player
        // is asked again.
        const bool known = _agreement.acceptedVersion == _agreement.version ||
                           rt().store.get("AGREEMENT", "version") == _agreement.version;
        if (known) return tell("GetUserAgreement", "1");
        try {
            _ask(_agreement.text,
                 Callback<bool>(this, [this](bool accepted) { accepted ? accept() : decline(); }));
        } catch (const std::exception& error) {
            logLine("The user agreement cannot be shown here: " + std::string(error.what()) +
                    ". To accept its version " + _agreement.version +
                    ", start with --accept-agreement=" + _agreement.version);
            refuse(1);
        }
    }

    void accept() {
        // The version is set last because it alone marks the agreement as accepted in
        // `findAgreement`.
        rt().store.set("AGREEMENT", "time", std::to_string(rt().clock.wallMs()));
        rt().store.set("AGREEMENT", "version", _agreement.version);
        tell("GetUserAgreement", "1");
    }
    void decline() {
        logLine("The user agreement was declined, and the game does not start without it.");
        refuse(0);
    }
    // Code 0 means that the player declined, 1 that the question could not be shown. The game gets
    // its answer before the exit is requested.
    void refuse(int code) {
        tell("GetUserAgreement", "0");
        rt().app.exit(code);
    }

    const Agreement _agreement;
    const AskPlayer _ask;
};

}  // namespace

Ref<DeviceTools> desktopTools(Agreement agreement, AskPlayer ask) {
    return make<DesktopTools>(std::move(agreement), std::move(ask));
}
