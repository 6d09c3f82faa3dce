// brakmoor-phone android|ios[:BUNDLE] PAYMENT_SERVER --hall=... --content=... [OPTION...]: the game as on a
// phone. README.md lists what is simulated.
#include <algorithm>

#include "app/Launch.h"
#include "peers/hands/RemoteHands.h"
#include "peers/phone/Phone.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Error.h"

namespace {

// The simulated store charges nothing and the accounts are invented, so the program must never contact a real
// server.
bool staysOnThisMachine(const std::vector<std::string>& words) {
    // True if the option is given at least once and each of its occurrences has the required
    // start. A missing option therefore fails, and so does a second one that points elsewhere.
    const auto allNamed = [&](std::string_view option, std::string_view start) {
        const auto given = [&](const std::string& word) { return word.starts_with(option); };
        const auto local = [&](const std::string& word) {
            return !given(word) || word.substr(option.size()).starts_with(start);
        };
        return std::ranges::any_of(words, given) && std::ranges::all_of(words, local);
    };
    return allNamed("--hall=", "127.0.0.1:") && allNamed("--content=", "http://127.0.0.1:");
}

}  // namespace

int main(int argc, char** argv) {
    // With too few arguments both strings stay empty, which leads to the usage text. "ios:test"
    // gives the kind "ios".
    const std::string device = argc > 2 ? argv[1] : "", kind = device.substr(0, device.find(':'));
    // Leaves out the device and the payment server. The minimum keeps the range valid if there are
    // fewer arguments.
    std::vector<std::string> words(argv + std::min(argc, 3), argv + argc);
    // Removed from the words, so that Launch doesn't get this option.
    const bool hands = std::erase(words, "--hands") > 0;
    if ((kind != "android" && kind != "ios") || !staysOnThisMachine(words)) {
        logLine(
            "usage: brakmoor-phone android|ios[:BUNDLE] PAYMENT_SERVER --hall=127.0.0.1:PORT "
            "--content=http://127.0.0.1:PORT [OPTION...]");
        return 1;
    }
    std::string bundle(kind == "ios" ? GameCenterIOS::BUNDLE_IOS : GameCenterIOS::BUNDLE_ROW);
    if (device != kind) bundle = device.substr(kind.size() + 1);
    // A name without a dot is short for a full identifier: "ios:test" gets the prefix and ends in
    // ".test".
    if (bundle.find('.') == bundle.npos) bundle = "com.yarrowingames.brakmoor." + bundle;

    // Must live until run() returns, because the callbacks below refer to it.
    phone::Phone phone(argv[2]);
    const auto equip = [&] {
        phone.equip();
        // Set after equip(), on the logs that the phone has then.
        for (phone::InvocationLog* log : phone.invocationLogs()) log->prints = true;
    };
    return Launch{.device = kind == "ios" ? DeviceKind::IOS : DeviceKind::Android,
                  .bundleId = bundle,
                  .folder = kind + "-" + bundle,
                  .width = 1280,
                  .height = 720,
                  .equip = equip,
                  .browse = [&](const std::string& url) { phone.browse(url); },
                  .play = hands ? &RemoteHands::take : nullptr}
        .run(words);
}
