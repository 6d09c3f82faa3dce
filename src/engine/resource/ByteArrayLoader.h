#pragma once
#include "engine/resource/Loader.h"
#include "runtime/base/Json.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Image.h"

// Any file, as its bytes.
class ByteArrayLoader : public Loader {
public:
    ByteArrayLoader() : Loader("ByteArrayLoader") { refCount = 1; }

    // The shared loader of a URL; for ".png" and ".jpg" it is a BitmapDataLoader. `isNet` is for pictures
    // from the web: until one has come, its loader shows `rurl`; `callback` gets the loader of the real
    // picture.
    static Ref<ByteArrayLoader> load(std::string url, const std::string& rurl = {},
                                     const Callback<Loader&>& callback = {}, bool isNet = false);
    // A page from the web. The callback comes when it is there, at once if it is.
    static Ref<ByteArrayLoader> loadXML(std::string url, const Callback<Loader&>& callback = {});

    static Json getJSON(Span bytes);  // an Error for damaged ones, as getXML
    static XmlDocument getXML(Span bytes) { return parseXml(view(bytes)); }
    static bool isHeadImageUrl(std::string_view url);  // of a player's picture from a social service

    bool isFacebookIcon() const { return isHeadImageUrl(name); }
    const Bytes& byteArray() const { return _byteArray; }  // empty after a failure

    void loadBytes(Bytes bytes) override;

protected:
    Bytes _byteArray;
};

// A PNG or JPEG picture. The bytes of its file are there only while `complete` is told.
class BitmapDataLoader : public ByteArrayLoader {
public:
    const Image& bitmapData() const { return _bitmapData; }
    // The same one for everybody, filled when the picture has come.
    const Ref<TextureResource>& createTextureResource();
    Ref<TextureResource> textureResource() const override { return _textureResource; }

    void loadBytes(Bytes bytes) override;

private:
    void decoded(const std::optional<Image>& image);
    Image _bitmapData;
    Ref<TextureResource> _textureResource;
};
