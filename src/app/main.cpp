#include <SDL.h>

#include "runtime/Error.h"
#include "runtime/Numbers.h"
#include "runtime/Runtime.h"
#include "runtime/SystemRuntime.h"

namespace {

// The system's dialog breaks no lines of its own.
const char* const AgreementText = R"(Before you play, please read the user agreement, version 1.

Brakmoor is played online. Its servers keep your account, your
progress, what you write to others, and technical details of your
device and connection.

Play fair and treat others with respect: cheating or abuse can end
your account.

The game comes as it is, without any warranty.)";

Program program(int argc, char** argv) {
    const std::unique_ptr<char, decltype(&SDL_free)> here(SDL_GetBasePath(), SDL_free);
    Program program{.version = "2.8.0",
                    .bundleId = "com.yarrowingames.brakmoor",
                    .folder = "brakmoor",
                    .assets = std::filesystem::path(here ? here.get() : ".") / "assets",
                    .agreement = {"1", AgreementText, ""}};
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i], accept = "--accept-agreement=";
        if (!word.starts_with(accept)) throw Error("unknown option " + word);
        program.agreement.acceptedVersion = word.substr(accept.size());
    }
    return program;
}

void start() { unbuilt("BrakmoorMain.postUserAgreement"); }

}  // namespace

int main(int argc, char** argv) try {
    const SystemRuntime system(program(argc, argv));
    auto* tools = rt().extensions.find<DeviceTools>(DeviceTools::Name);
    tools->onStatus = [](const std::string& code, const std::string& level) {
        if (code == "GetUserAgreement" && toU32(toNumber(level)) == 1) start();
    };
    tools->GetUserAgreement();
    return rt().loop.run();
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
