#include "app/Opening.h"
#include "runtime/Error.h"
#include "runtime/Numbers.h"
#include "runtime/Runtime.h"
#include "runtime/SystemRuntime.h"
#include "shell/Single.h"

namespace {

constexpr const char* AgreementText =
    "Brakmoor is played online. Its servers keep your account, your progress, what you write to others, and "
    "technical details of your device and connection.\n\n"
    "Play fair and treat others with respect: cheating or abuse can end your account.\n\n"
    "The game comes as it is, without any warranty.";

Program program(int argc, char** argv) {
    Program program{.version = "2.8.0",
                    .bundleId = "com.yarrowingames.brakmoor",
                    .folder = "brakmoor",
                    .agreement = {"1", AgreementText, ""}};
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i], accept = "--accept-agreement=";
        if (!word.starts_with(accept)) throw Error("unknown option " + word);
        program.agreement.acceptedVersion = word.substr(accept.size());
    }
    return program;
}

}  // namespace

int main(int argc, char** argv) try {
    std::unique_ptr<SystemRuntime> system;
    std::unique_ptr<Opening> opening;
    const auto open = [&] {
        if (opening) return;
        system->show("Brakmoor", 1280, 800);
        opening = std::make_unique<Opening>(*rt().stage, *rt().stage3D);
    };
    Program game = program(argc, argv);
    game.ask = [&](const std::string& text, std::function<void(bool)> answer) {
        if (!system->hasDisplay()) throw Error("there is no display");
        open();
        opening->askAgreement(text, std::move(answer));
    };
    system = std::make_unique<SystemRuntime>(game);
    rt().loop.onError([](std::exception_ptr error) {  // a start that fails shall not hang
        logLines(describe(error));
        rt().app.exit(1);
    });
    auto* tools = rt().extensions.find<DeviceTools>(DeviceTools::Name);
    tools->onStatus = [&](const std::string& code, const std::string& level) {
        if (code != "GetUserAgreement" || toU32(toNumber(level)) != 1) return;
        open();
        unbuilt("BrakmoorMain.postUserAgreement");
    };
    tools->GetUserAgreement();
    const int code = rt().loop.run();
    opening = nullptr;
    dropSingles();  // while there is still a runtime to end in
    return code;
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
