#include "engine/resource/IdlePictureCleaner.h"

#include <algorithm>

#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/TextureResource.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Worker.h"

namespace {

constexpr size_t LargeBytes = 128 << 10;

size_t bytesOf(const Loader& loader) {
    if (const auto* picture = dynamic_cast<const BitmapDataLoader*>(&loader))
        return size_t{4} * picture->bitmapData().width() * picture->bitmapData().height();
    const auto texture = loader.textureResource();
    return texture ? size_t{4} * texture->width() * texture->height() : 0;
}

// Returns whether a picture is unused: only the ResourceLibrary refers to its loader, and only the loader
// refers to its texture.
bool isIdle(const std::weak_ptr<Loader>& loader) {
    if (loader.use_count() > 1) return false;
    const std::weak_ptr texture = loader.lock()->textureResource();
    return texture.use_count() <= 1;
}

}  // namespace

void IdlePictureCleaner::watch(Loader& loader) {
    const size_t bytes = bytesOf(loader);
    if (bytes < LargeBytes) return;
    _entries.push_back({loader.weak_from_this(), bytes});
    _freed = true;  // loading has freed the file's bytes and the decoder's buffers
    if (!std::exchange(_sweeping, true)) sweepLater();
}

void IdlePictureCleaner::sweepLater() { rt().loop.after(1000, Callback<>(this, &IdlePictureCleaner::sweep)); }

void IdlePictureCleaner::sweep() {
    ResourceLibrary& library = *ResourceLibrary::instance();
    std::erase_if(_entries, [&](const Entry& entry) {
        const Ref<Loader> loader = entry.loader.lock();
        return !loader || library.getItem(loader->name) != loader;
    });
    size_t idleBytes = 0;
    for (Entry& entry : _entries) {
        entry.idleSeconds = isIdle(entry.loader) ? entry.idleSeconds + 1 : 0;
        if (entry.idleSeconds) idleBytes += entry.bytes;
    }
    while (idleBytes > MaxUnusedBytes) {
        const auto oldest = std::ranges::max_element(_entries, {}, &Entry::idleSeconds);
        if (oldest->idleSeconds <= MinIdleSeconds) break;
        library.removeItem(oldest->loader.lock()->name);
        idleBytes -= oldest->bytes;
        _entries.erase(oldest);
        _freed = true;
    }
    // Returns freed heap memory to the system, which doesn't happen by itself. Runs in the background, since
    // it takes milliseconds.
    if (library.isCompleted() && std::exchange(_freed, false)) runInBackground(trimMemory, [] {});
    _sweeping = !_entries.empty();
    if (_sweeping) sweepLater();
}
