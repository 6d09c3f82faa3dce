#include <csignal>
#include <iostream>
#include <map>

#include "peers/content/ContentServer.h"
#include "runtime/base/Error.h"

// brakmoor-content PORT FOLDER [FAULT NAME]...: serves the folder until the program is ended. A fault
// (missing, error, cut, damaged or stall) applies to every address that ends with NAME. With "renewed" as the
// fault, clients download the files that end with NAME again, as if an update had changed them.
int main(int argc, char** argv) try {
    using Fault = ContentServer::Fault;
    const std::map<std::string, Fault> known{{"missing", Fault::Missing},
                                             {"error", Fault::Error},
                                             {"cut", Fault::Cut},
                                             {"damaged", Fault::Damaged},
                                             {"stall", Fault::Stall}};
    if (argc < 3 || argc % 2 == 0) throw Error("usage: brakmoor-content PORT FOLDER [FAULT NAME]...");
    std::map<std::string, Fault> faults;
    std::string news;
    for (int i = 3; i < argc; i += 2) {
        const std::string word = argv[i], name = argv[i + 1];
        word == "renewed" ? void(news = name) : void(faults[name] = known.at(word));
    }

    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // Must come before the server's thread starts, since a thread inherits the blocked signals.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    const auto fault = [&](const std::string& path) {
        for (const auto& [name, fault] : faults) {
            if (path.ends_with(name)) return fault;
        }
        return Fault::None;
    };
    const auto renewed = [&](const std::string& name) { return !news.empty() && name.ends_with(news); };
    const ContentServer server(argv[2], fault, static_cast<uint16_t>(std::stoi(argv[1])), renewed);
    std::cout << "content at " << server.address() << std::endl;
    int signal;
    sigwait(&ends, &signal);
    return 0;
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
