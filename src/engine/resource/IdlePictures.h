#pragma once
#include <memory>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class Loader;

// Takes large pictures and textures out of the `ResourceLibrary` when nobody has shown them for a while; they
// are read again when somebody asks. The library is emptied around a battle only, and a long stay in the
// lobby would fill it with hundreds of megabytes.
class IdlePictures : public OnDemand<IdlePictures>, public Tracked {
public:
    // So much may stay for a page that comes again: those that were shown last.
    static constexpr size_t MostBytes = 16 << 20;
    // Nothing goes sooner, since a loading asks for much that only its end shows.
    static constexpr int GraceSeconds = 10;

    void watch(Loader& loader);  // a complete one of the library, of any kind

private:
    struct Entry {
        std::weak_ptr<Loader> loader;
        size_t bytes;
        int idleSeconds = 0;
    };
    void sweepLater();
    void sweep();

    std::vector<Entry> _entries;
    bool _sweeping = false;
    bool _freed = false;  // something, since memory was last given back
};
