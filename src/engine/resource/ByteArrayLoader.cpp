/*
 * Hands out shared loaders for raw files, pictures and page layouts, and turns picture files into
 * images and textures. A request first passes its URL through secure(), then looks in one of two
 * libraries and registers a new loader if no suitable one is there. The file's bytes arrive in
 * loadBytes(): a plain loader finishes right there, while a picture is decoded first and finishes
 * in decoded().
 */
#include "engine/resource/ByteArrayLoader.h"

#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/ResourceNetLibrary.h"
#include "engine/resource/TextureResource.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"

namespace {

// URL parts of the players' pictures at the social services.
constexpr std::string_view Photos = "photos.brakmoor.example", Social = "://graph.brakmoor.example/",
                           Microblog = "microblog.brakmoor.example/",
                           Messenger = "messenger.brakmoor.example";

// Only the resource server may be accessed without encryption.
void secure(std::string& url) {
    constexpr std::string_view Plain = "http://";
    const auto hostOf = [](std::string_view address) {
        address.remove_prefix(std::min(address.find("//") + 2, address.size()));
        // A port stays part of the host, so it must match as well.
        return address.substr(0, address.find_first_of("/?#"));
    };
    if (url.starts_with(Plain) && hostOf(url) != hostOf(Configuration::resourceServer()))
        url.replace(0, Plain.size(), "https://");
}

}  // namespace

Ref<ByteArrayLoader> ByteArrayLoader::load(std::string url, const std::string& rurl,
                                           const Callback<Loader&>& callback, bool isNet) {
    // Must come before the lookup, since the changed URL is the key in the library.
    secure(url);
    const auto known = isNet ? ResourceNetLibrary::instance()->getItem(url, callback)
                             : ResourceLibrary::instance()->getItem(url);
    // The cast gives null if the URL is unknown or belongs to another kind of loader; both cases
    // continue with a new loader.
    if (auto loader = std::dynamic_pointer_cast<ByteArrayLoader>(known)) return loader;
    // The comparison below is exact: "a.png?v=2" gives "png?v=2" and so a plain loader, unless
    // `isNet` is set.
    const std::string extension = url.substr(url.rfind('.') + 1);
    const bool picture = isNet || extension == "png" || extension == "jpg";
    const auto loader = picture ? make<BitmapDataLoader>() : make<ByteArrayLoader>();
    if (isNet) {
        ResourceNetLibrary::instance()->addItem(url, loader, rurl, callback);
    } else {
        ResourceLibrary::instance()->addItem(url, loader);
    }
    return loader;
}

Ref<ByteArrayLoader> ByteArrayLoader::loadXML(std::string url, const Callback<Loader&>& callback) {
    secure(url);
    auto& library = *ResourceNetLibrary::instance();
    if (auto loader = std::dynamic_pointer_cast<ByteArrayLoader>(library.getItem(url, callback))) {
        // This includes a loader that has failed, so the callback has to check state().
        if (loader->state() != Loader::State::Loading) guarded([&] { callback(*loader); });
        return loader;
    }
    const auto loader = make<ByteArrayLoader>();
    library.addXMLItem(url, loader, callback);
    return loader;
}

Json ByteArrayLoader::getJSON(Span bytes) {
    auto json = Json::parse(view(bytes));
    if (!json) throw Error("[ByteArrayLoader] [getJSON] invalid JSON");
    return *std::move(json);
}

// Searches the whole URL, not just its host, so a match in the path or query counts too.
bool ByteArrayLoader::isHeadImageUrl(std::string_view url) {
    const auto has = [url](std::string_view part) { return url.find(part) != url.npos; };
    return has(Photos) || has(Microblog) || (has("fbicon") && has(".dat")) ||
           (has(Social) && has("picture")) || (has(Messenger) && (has("campus") || has("qzopenapp")));
}

void ByteArrayLoader::loadBytes(Bytes bytes) {
    _byteArray = std::move(bytes);
    finish();
}

const Ref<TextureResource>& BitmapDataLoader::createTextureResource() {
    if (!_textureResource) {
        _textureResource = make<TextureResource>();
        // If the picture isn't decoded yet, the texture stays empty until decoded() fills this
        // same object.
        if (!_bitmapData.empty()) _textureResource->setContentFromBitmapData(_bitmapData, false);
    }
    return _textureResource;
}

void BitmapDataLoader::loadBytes(Bytes bytes) {
    _byteArray = bytes;
    // Keeps the loader alive until decoding ends, even if all its users have gone.
    const auto self = std::static_pointer_cast<BitmapDataLoader>(shared_from_this());
    Image::decodeLater(std::move(bytes), true, [self](const auto& image) { self->decoded(image); });
}

void BitmapDataLoader::decoded(const std::optional<Image>& image) {
    if (image) {
        _bitmapData = *image;
        // Filled before finish(), so that listeners of `complete` find the texture ready.
        if (_textureResource) _textureResource->setContentFromBitmapData(_bitmapData, false);
        finish();
    } else if (assetFiles().syncDeleteDamagedFile(name)) {
        // Requests the file again once the damaged copy is deleted; the state returns to Loading,
        // and neither `complete` nor `error` is raised for this attempt.
        Loader::load(name);
    } else {
        fail();
    }
    _byteArray = Bytes();  // `= {}` would keep the allocated memory
}
