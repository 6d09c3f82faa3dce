/*
 * Runs the whole program: it checks the command line, creates the runtime, starts the game and
 * turns a failure into a logged message and exit code 1. One function opens the window; the
 * agreement callback calls it and the game receives it. Errors from the event loop are kept until
 * the loop has ended, so that the dialog and the singletons are destroyed while the runtime still
 * exists, and are then rethrown to the handler at the end of `run`.
 */
#include "app/Launch.h"

#include "app/AgreementDialog.h"
#include "app/BrakmoorMain.h"
#include "app/ExceptionManager.h"
#include "content/LT.h"
#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Configuration.h"
#include "shell/Single.h"
#include "ui/core/Screens.h"
#include "ui/core/UIViewManager.h"

namespace {

constexpr const char* Help =
    "brakmoor [OPTION...]\n"
    "  --accept-agreement=VERSION   accepts the user agreement without showing it\n"
    "  --hall=HOST[:PORT]           the game server\n"
    "  --content=ADDRESS            the URL of the content server\n"
    "  --help\n";

// The map starts with each allowed name and an empty value, so it also serves as the list of known
// options. `--help` is stored as "yes", `--hall=a:90` as "a:90", and `--hall=` stays empty, which
// counts as not given.
class Options {
public:
    explicit Options(const std::vector<std::string>& words) {
        for (const std::string& word : words) {
            const size_t end = word.find('=');
            const std::string name = word.substr(0, end);
            if (!_values.contains(name)) throw Error("unknown option " + word + "; --help lists all options");
            _values[name] = end == word.npos ? "yes" : word.substr(end + 1);
        }
    }
    const std::string& operator[](const std::string& name) const { return _values.at(name); }

private:
    std::map<std::string, std::string> _values{
        {"--accept-agreement", ""}, {"--hall", ""}, {"--content", ""}, {"--help", ""}};
};

// Whether the program may contact only this machine: always when it simulates a phone, and on the desktop
// when all servers are local.
bool loopbackOnly(DeviceKind device, const Options& options) {
    // On the desktop both options have to be given, the game server with its port. The colon
    // belongs to the prefix: without it, a longer host name that begins the same way would pass.
    return device != DeviceKind::Desktop || (options["--hall"].starts_with("127.0.0.1:") &&
                                             options["--content"].starts_with("http://127.0.0.1:"));
}

void useServers(const Options& options) {
    if (const std::string& hall = options["--hall"]; !hall.empty()) {
        // `game:9000` sets host and port; `game` alone keeps the configured port, since `substr`
        // with npos takes the whole text.
        const size_t colon = hall.rfind(':');
        Configuration::serverAddress() = hall.substr(0, colon);
        if (colon != hall.npos)
            Configuration::serverPort() = static_cast<uint16_t>(toU32(toNumber(hall.substr(colon + 1))));
    }
    if (const std::string& content = options["--content"]; !content.empty())
        Configuration::resourceServer() = content;
}

// Called if no browser could be opened. Shows the page's address, so that the player can copy it.
void showAddress(const std::string& url) {
    views().createDialog("NO_BROWSER", DialogModes::ALERT_MODE, "",
                         replaceFirst(LTString("NO_BROWSER"), "#{address}", url));
}

}  // namespace

int Launch::run(const std::vector<std::string>& words) const try {
    const Options options(words);
    // `fputs` returns a negative number on failure, so printing the help gives 0 and a failed
    // write 1.
    if (!options["--help"].empty()) return std::fputs(Help, stdout) < 0;
    std::unique_ptr<SystemRuntime> system;
    std::unique_ptr<AgreementDialog> dialog;
    const auto openWindow = [&] {
        dialog = nullptr;
        // The stage exists once the window is open, so a second call only drops the dialog.
        if (rt().stage) return;
        system->show("Brakmoor", width, height);
        if (play) play(*system);
    };
    system = std::make_unique<SystemRuntime>(
        Program{.version = "2.8.0",
                .bundleId = bundleId,
                .folder = folder,
                .agreement = {"1", "AGREEMENT_TEXT", options["--accept-agreement"]},
                .ask =
                    [&](const std::string& text, AgreementDialog::Answer answer) {
                        if (!system->hasDisplay() && !play) throw Error("no display is available");
                        openWindow();
                        dialog = std::make_unique<AgreementDialog>(*rt().stage, text, std::move(answer));
                    },
                .device = device,
                .browse = browse,
                .onBrowseFailed = showAddress,
                .loopbackOnly = loopbackOnly(device, options)});
    if (equip) equip();
    std::exception_ptr failure;
    // If the start fails, the program ends instead of hanging.
    rt().loop.onError([&](std::exception_ptr error) {
        logLines(describe(error));
        failure = error;
        rt().app.exit(1);
    });
    // Comes before the game is constructed, so that these addresses are in place from its start.
    useServers(options);
    const BrakmoorMain game(openWindow);
    const int code = rt().loop.run();
    // An error from the loop takes precedence over one that the ExceptionManager holds.
    if (!failure) failure = ExceptionManager::instance()->failure();
    dialog = nullptr;
    dropSingles();  // destroys the singletons here, since their destructors still use the runtime
    if (failure) std::rethrow_exception(failure);
    return code;
} catch (const std::exception& error) {
    logLine(error.what());
    // Also shows the error in a dialog, since players who start the program from an icon see no terminal.
    if (words.empty() && !play)
        SystemRuntime::tell("Brakmoor", std::string("The game can't run.\n\n") + error.what());
    return 1;
}
