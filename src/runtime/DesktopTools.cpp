/*
 * Gives a desktop the tools that the game asks a device for. The agreement counts as accepted when
 * the version given at the start or the stored one equals the current version; otherwise the
 * player is asked through the function handed in. Answers are posted to the loop, so they reach
 * onStatus after the request has returned.
 */
#include <SDL.h>
#include <sys/utsname.h>

#include "runtime/DeviceTools.h"
#include "runtime/Error.h"
#include "runtime/Runtime.h"

namespace {

class DesktopTools : public DeviceTools {
public:
    DesktopTools(Agreement agreement, AskPlayer ask)
        : _agreement(std::move(agreement)), _ask(std::move(ask)) {}

    void GetUserAgreement() override {
        rt().loop.post([this] {
            const bool accepted = _agreement.acceptedVersion == _agreement.version ||
                                  rt().store.get("AGREEMENT", "version") == _agreement.version || askNow();
            tell("GetUserAgreement", accepted ? "1" : "0");
        });
    }
    void GetNotchCount() override {
        // Zero still has to be told, since Tools takes the count as known only after an answer.
        rt().loop.post([this] { tell("GetNotchCount", "0"); });
    }
    std::string GetNotchSize() override { return "0,0"; }
    void GotoSetting() override {}
    void NativeLog(const std::string& text) override { logLine(text); }
    std::string GetDevicesInfo() override {
        utsname system{};
        uname(&system);
        return std::string(system.sysname) + " " + system.machine;
    }

private:
    void tell(const char* code, const char* level) const {
        if (onStatus) onStatus(code, level);
    }

    bool askNow() {
        const auto accepted = _ask(_agreement.text);
        if (!accepted) {
            logLine("The user agreement cannot be shown here. To accept its version " + _agreement.version +
                    ", start with --accept-agreement=" + _agreement.version);
        }
        // No value means that the question couldn't be put, and exits with 1; a refusal exits with
        // 0. The exit waits for the current callback, so "0" is still told.
        if (!accepted.value_or(false)) {
            rt().app.exit(accepted ? 0 : 1);
            return false;
        }
        // Later starts compare the version alone, so it is stored last, after the time.
        rt().store.set("AGREEMENT", "time", std::to_string(rt().clock.wallMs()));
        rt().store.set("AGREEMENT", "version", _agreement.version);
        return true;
    }

    const Agreement _agreement;
    const AskPlayer _ask;
};

}  // namespace

std::optional<bool> askInDialog(const std::string& text) {
    constexpr int Accept = 1;
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "Decline"},
                                                {0, Accept, "Accept"}};
    const SDL_MessageBoxData box = {SDL_MESSAGEBOX_INFORMATION, nullptr, "Brakmoor", text.c_str(),
                                    SDL_arraysize(buttons),     buttons, nullptr};
    int pressed = -1;  // stays so when the dialog is closed
    // An empty result is kept for a dialog that couldn't be shown; closing it leaves -1, which
    // counts as declining.
    if (SDL_ShowMessageBox(&box, &pressed) != 0) return {};
    return pressed == Accept;
}

Ref<DeviceTools> desktopTools(Agreement agreement, AskPlayer ask) {
    return make<DesktopTools>(std::move(agreement), std::move(ask));
}
