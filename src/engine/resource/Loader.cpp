/*
 * Requests a file and passes its bytes to the derived class, which reports the outcome through
 * finish() or fail().
 */
#include "engine/resource/Loader.h"

#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"

Loader::Loader(const std::string& type)
    : complete(type + ".complete"), error(type + ".error"), progress(type + ".progress") {}

void Loader::load(const std::string& url, int retry) {
    name = url;
    _state = State::Loading;
    // Both callbacks hold this reference, which keeps the loader alive while they exist.
    const auto self = shared_from_this();
    const uint32_t task = assetFiles().loadFile(
        url,
        {{this, [self](uint32_t, const std::string&, Bytes bytes) { self->loadBytes(std::move(bytes)); }}},
        {{this, [self](uint32_t task, const std::string& url) { self->fail(int(task), url); }}},
        static_cast<uint32_t>(retry));
    // Without a task, the failure is posted to the loop, so the caller can still add listeners
    // first.
    if (!task) rt().loop.post([self] { self->fail(); });
}

void Loader::finish() {
    _state = State::Loaded;
    complete.execute(*this);
}

void Loader::fail(int task, const std::string& url) {
    _state = State::Failed;
    error.execute(*this, task, url);
}
