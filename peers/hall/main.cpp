// brakmoor-hall [PORT [SCRIPT]]: the game hall for playing alone.
#include <fstream>
#include <iostream>
#include <sstream>

#include "peers/hall/Hall.h"
#include "peers/hall/HallScript.h"
#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"

int main(int argc, char** argv) try {
    const SystemRuntime system({.version = "1", .folder = "brakmoor-hall"});
    std::stringstream script;
    if (argc > 2) {
        std::ifstream file(argv[2]);
        if (!file) throw Error(std::string("cannot read ") + argv[2]);
        script << file.rdbuf();
    }
    const HallScript replies(script.str());
    const auto port = static_cast<uint16_t>(argc > 1 ? toU32(toNumber(argv[1])) : 8103);
    const auto answer = [&](HallLine& line, const Ref<XMO_Interface>& message) {
        logLine(field::show(message->recordType(), dynamic_cast<const void*>(message.get())));
        replies(line, message);
    };
    const Hall hall(rt().loop, port, answer, [] { logLine("a player is here"); });
    std::cout << "game hall listening on 127.0.0.1:" << hall.port() << std::endl;
    return rt().loop.run();
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
