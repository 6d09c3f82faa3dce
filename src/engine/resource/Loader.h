#pragma once
#include <memory>
#include <string>

#include "runtime/base/Bytes.h"
#include "shell/Signal.h"

class TextureResource;

// Loads a file and converts it for the client. All users of a URL share one loader. A loader stays alive
// while it is loading.
class Loader : public Tracked, public std::enable_shared_from_this<Loader> {
public:
    virtual ~Loader() = default;

    std::string name;  // the URL, empty before the first load
    int refCount = 0;

    // Listeners read the result from the loader itself.
    Signal<Loader&> complete;
    Signal<Loader&, int /*task*/, const std::string& /*url*/> error;
    Signal<Loader&, double /*0 to 1*/> progress;

    enum class State { Loading, Loaded, Failed };
    State state() const { return _state; }
    // Called by the resource libraries; other code asks them for the loader of a URL.
    virtual void load(const std::string& url, int retry = 0);
    virtual void loadBytes(Bytes bytes) = 0;
    // Available from the start and filled when the file has loaded; null if the file isn't a texture.
    virtual Ref<TextureResource> textureResource() const { return nullptr; }

protected:
    explicit Loader(const std::string& type);
    void finish();
    virtual void fail(int task = 0, const std::string& url = {});

    State _state = State::Loading;
};
