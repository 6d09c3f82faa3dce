#pragma once
#include <string>

#include "runtime/Bytes.h"
#include "shell/Signal.h"

class TextureResource;

// Reads a file into something that the client can use. Shared by all who ask for the same URL.
class Loader : public Tracked {
public:
    virtual ~Loader() = default;

    std::string name;  // the URL, empty before the first load
    int refCount = 0;

    // The result is the loader's own.
    Signal<Loader&> complete;
    Signal<Loader&, int /*task*/, const std::string& /*url*/> error;
    Signal<Loader&, double /*0 to 1*/> progress;

    bool isComplete() const { return _isComplete; }  // well or badly
    virtual void load(const std::string& url, int retry = 0) = 0;
    virtual void loadBytes(Span bytes) = 0;
    virtual void dispose() = 0;
    // There from the beginning, and filled when the file has come; null where the file is no texture.
    virtual Ref<TextureResource> textureResource() const { return nullptr; }

protected:
    explicit Loader(const std::string& type)
        : complete(type + ".complete"), error(type + ".error"), progress(type + ".progress") {}
    bool _isComplete = false;
};
