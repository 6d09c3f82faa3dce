#pragma once
#include "engine/resource/Loader.h"
#include "runtime/base/Json.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Image.h"

// Loads any file as raw bytes.
class ByteArrayLoader : public Loader {
public:
    ByteArrayLoader() : Loader("ByteArrayLoader") { refCount = 1; }

    // Returns the shared loader of a URL; for ".png" and ".jpg" it is a BitmapDataLoader. `isNet` is for
    // pictures from the web: the loader shows the picture `rurl` until the download has finished. After that,
    // `callback` gets the loader of the real picture.
    static Ref<ByteArrayLoader> load(std::string url, const std::string& rurl = {},
                                     const Callback<Loader&>& callback = {}, bool isNet = false);
    // Downloads the XML layout of a page. Calls `callback` when it has loaded, immediately if it already has.
    static Ref<ByteArrayLoader> loadXML(std::string url, const Callback<Loader&>& callback = {});

    static Json getJSON(Span bytes);  // throws an Error if it is damaged, like getXML
    static XmlDocument getXML(Span bytes) { return parseXml(view(bytes)); }
    // Whether the URL is that of a player's picture from a social service.
    static bool isHeadImageUrl(std::string_view url);

    bool isFacebookIcon() const { return isHeadImageUrl(name); }
    const Bytes& byteArray() const { return _byteArray; }  // empty after a failure

    void loadBytes(Bytes bytes) override;

protected:
    Bytes _byteArray;
};

// A PNG or JPEG picture. The file's bytes are available only while `complete` is being raised.
class BitmapDataLoader : public ByteArrayLoader {
public:
    const Image& bitmapData() const { return _bitmapData; }
    // Returns a texture shared by all callers, which is filled when the picture has loaded.
    const Ref<TextureResource>& createTextureResource();
    Ref<TextureResource> textureResource() const override { return _textureResource; }

    void loadBytes(Bytes bytes) override;

private:
    void decoded(const std::optional<Image>& image);
    Image _bitmapData;
    Ref<TextureResource> _textureResource;
};
