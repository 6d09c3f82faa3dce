#pragma once
#include <memory>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class Loader;

// Removes large pictures and textures from the `ResourceLibrary` when they have not been used for a while;
// they are loaded again when needed. Otherwise the library is emptied only around a battle, and a long stay
// in the lobby would fill it with hundreds of megabytes.
class IdlePictureCleaner : public OnDemand<IdlePictureCleaner>, public Tracked {
public:
    // Limit for unused pictures that stay cached, for pages that are opened again. The most recently used
    // ones stay.
    static constexpr size_t MostBytes = 16 << 20;
    // Minimum idle time before removal, since a loading phase requests many pictures that are shown only at
    // its end.
    static constexpr int GraceSeconds = 10;

    void watch(Loader& loader);  // any loader of the library that has completed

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
    bool _freed = false;  // whether anything was freed since trimMemory last ran
};
