#pragma once
#include <memory>
#include <string>

#include "runtime/base/Bytes.h"
#include "shell/Signal.h"

class TextureResource;

// Reads a file into something that the client can use. Shared by all who ask for the same URL. While it
// reads, it lives.
class Loader : public Tracked, public std::enable_shared_from_this<Loader> {
public:
    virtual ~Loader() = default;

    std::string name;  // the URL, empty before the first load
    int refCount = 0;

    // The result is the loader's own.
    Signal<Loader&> complete;
    Signal<Loader&, int /*task*/, const std::string& /*url*/> error;
    Signal<Loader&, double /*0 to 1*/> progress;

    enum class State { Loading, There, Failed };
    State state() const { return _state; }
    // The libraries call this; everybody else asks them for the loader of a URL.
    virtual void load(const std::string& url, int retry = 0);
    virtual void loadBytes(Bytes bytes) = 0;
    // There from the beginning, and filled when the file has come; null where the file is no texture.
    virtual Ref<TextureResource> textureResource() const { return nullptr; }

protected:
    explicit Loader(const std::string& type);
    void finish();
    virtual void fail(int task = 0, const std::string& url = {});

    State _state = State::Loading;
};
