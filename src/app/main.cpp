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
    SystemRuntime system(program(argc, argv));
    rt().loop.onError([](std::exception_ptr error) {  // a start that fails shall not hang
        logLine(describe(error));
        rt().app.exit(1);
    });
    auto* tools = rt().extensions.find<DeviceTools>(DeviceTools::Name);
    tools->onStatus = [&](const std::string& code, const std::string& level) {
        if (code == "GetUserAgreement" && toU32(toNumber(level)) == 1) {
            system.show("Brakmoor", 1280, 720);
            unbuilt("BrakmoorMain.postUserAgreement");
        }
    };
    tools->GetUserAgreement();
    return rt().loop.run();
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
