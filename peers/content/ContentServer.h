#pragma once
#include <memory>

#include "peers/content/ContentIndex.h"

// A resource server on this machine, for tests and for playing alone. It serves the newest content from a
// folder: "assets" for the start-up sync and, as one package for each map, for phones; packages of tank
// textures in "tank-packages"; the sale window's remote pages in "promotions". It also serves the pages of
// the game's web site (`webPage`). It runs on a thread of its own.
class ContentServer {
public:
    // Simulated failures of a real server.
    enum class Fault {
        None,
        Missing,  // 404
        Error,    // 500
        Cut,      // closes the connection in the middle
        Damaged,  // sends the first half of the file as if it were complete
        Stall     // stops in the middle, but keeps the connection open
    };
    // Called for every request, on the server's thread.
    using Faults = std::function<Fault(const std::string& path)>;

    // Port 0 selects any free port.
    explicit ContentServer(std::filesystem::path folder, Faults faults = {}, uint16_t port = 0,
                           Renewed renewed = {});
    ~ContentServer();
    std::string address() const;  // for Configuration::resourceServer()

private:
    struct Inside;
    const std::unique_ptr<Inside> _inside;
};
