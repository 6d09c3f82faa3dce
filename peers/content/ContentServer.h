#pragma once
#include <memory>

#include "peers/content/ContentIndex.h"

// A resource server on this machine, for tests and for playing alone. It runs on its own thread. It serves
// the pages of the game's web site (`webPage`), and these subfolders of `folder`:
// - "assets": the files that clients download when they start; phones get the maps as packages
// - "tank-packages": packages of tank textures
// - "promotions": the pages of the sale window
class ContentServer {
public:
    // Simulated failures of a real server.
    enum class Fault {
        None,
        Missing,  // 404
        Error,    // 500
        Cut,      // closes the connection in the middle of the file
        Damaged,  // sends the first half of the file as if it were complete
        Stall     // stops in the middle of the file, but keeps the connection open
    };
    // Returns the fault for a request. Called on the server's thread.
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
