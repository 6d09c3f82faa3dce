#pragma once
#include <memory>

#include "peers/content/ContentIndex.h"

// A resource server on this machine, for tests and for playing alone. What lies in the folder is its newest
// content: "assets" for the start-up sync and, map by map, as the packages of phones; the packages of tank
// textures in "tank-packages"; the sale window's remote pages in "promotions". It also has the site's pages
// (`webPage`). It answers on a thread of its own.
class ContentServer {
public:
    // What a real one does on a bad day.
    enum class Fault {
        None,
        Missing,  // 404
        Error,    // 500
        Cut,      // the line breaks in the middle
        Damaged,  // only the first half of the file, as if that were all
        Stall     // never another byte
    };
    using Faults = std::function<Fault(const std::string& path)>;  // asked before every answer, on its thread

    // Port 0: any free one.
    explicit ContentServer(std::filesystem::path folder, Faults faults = {}, uint16_t port = 0,
                           Renewed renewed = {});
    ~ContentServer();
    std::string address() const;  // for Configuration::resourceServer()

private:
    struct Inside;
    const std::unique_ptr<Inside> _inside;
};
