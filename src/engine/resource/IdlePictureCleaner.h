#pragma once
#include <memory>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class Loader;

// Removes large pictures and textures from the `ResourceLibrary` when they have not been used for a while;
// they are loaded again when needed. Without this class, the pictures would stay until the next battle, and
// use hundreds of megabytes during a long stay in the lobby.
class IdlePictureCleaner : public OnDemand<IdlePictureCleaner>, public Tracked {
public:
    // Unused pictures stay cached up to this total size, so that a page opens quickly the next time. Above
    // it, the pictures that have been unused for the longest time are removed.
    static constexpr size_t MaxUnusedBytes = 16 << 20;
    // Minimum idle time before removal, since a loading phase requests many pictures that are shown only at
    // its end.
    static constexpr int MinIdleSeconds = 10;

    void watch(Loader& loader);  // called for each loader of the ResourceLibrary that has completed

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
