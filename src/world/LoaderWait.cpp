/*
 * Holds one wait at a time. `await` calls back at once if the loader has finished; otherwise it
 * listens to both signals, and the first to arrive ends the wait and calls back.
 */
#include "world/LoaderWait.h"

#include "engine/resource/Loader.h"

void LoaderWait::await(const Ref<Loader>& loader, std::function<void()> loaded,
                       std::function<void()> failed) {
    cancel();
    if (loader->state() == Loader::State::Loaded) return loaded();
    if (loader->state() == Loader::State::Failed) return failed ? failed() : void();
    _loader = loader;
    _loaded = std::move(loaded);
    _failed = std::move(failed);
    loader->complete.add(this, &LoaderWait::onComplete);
    loader->error.add(this, &LoaderWait::onError);
}

void LoaderWait::cancel() {
    if (!_loader) return;
    _loader->complete.remove(this, &LoaderWait::onComplete);
    _loader->error.remove(this, &LoaderWait::onError);
    _loader = nullptr;
    _loaded = _failed = nullptr;
}

// A signal that is being executed may still call a listener that has just been removed, so both handlers
// check the loader.
void LoaderWait::onComplete(Loader& loader) {
    if (&loader != _loader.get()) return;
    // Moved out first, since `cancel` clears it. The wait has ended before the callback runs, so
    // the callback may call `await` on this same object.
    const auto loaded = std::move(_loaded);
    cancel();
    loaded();
}

void LoaderWait::onError(Loader& loader, int, const std::string&) {
    if (&loader != _loader.get()) return;
    const auto failed = std::move(_failed);
    cancel();
    if (failed) failed();
}
