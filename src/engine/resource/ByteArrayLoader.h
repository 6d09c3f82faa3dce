#pragma once
#include "engine/resource/Loader.h"
#include "runtime/Image.h"

// Any file, as its bytes.
class ByteArrayLoader : public Loader {
public:
    ByteArrayLoader() : Loader("ByteArrayLoader") {}

    // The shared loader of an address.
    static Ref<Loader> load(const std::string& url, const std::string& rurl = {},
                            Callback<Loader&> callback = {}, bool isNet = false);

    const Bytes& byteArray() const { return _byteArray; }
    bool isFacebookIcon() const { return false; }
    void load(const std::string& url, int retry = 0) override;
    void loadBytes(Span) override {}
    void dispose() override {}

protected:
    virtual void onFile(uint32_t task, const std::string& url, Bytes bytes);
    void onFailed(uint32_t task, const std::string& url);
    Bytes _byteArray;
};

class BitmapDataLoader : public ByteArrayLoader {
public:
    const Image& bitmapData() const { return _bitmapData; }

protected:
    void onFile(uint32_t task, const std::string& url, Bytes bytes) override;

private:
    Image _bitmapData;
};
