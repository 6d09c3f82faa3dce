/*
 * Loads files into a texture object that exists from the start, so callers can use it before its
 * content arrives. The static load() shares one loader per URL through the library, while
 * reloadContent() replaces the loader but keeps the texture. Compressed files are recognized by
 * their first bytes and set at once; pictures are decoded later, and only then does the loader
 * finish.
 */
#include "engine/resource/TextureLoader.h"

#include "engine/resource/ResourceLibrary.h"
#include "net/PushServerLog.h"
#include "shell/AssetFile.h"

Ref<TextureResource> TextureLoader::load(const std::string& url, bool mipMapping) {
    auto& library = *ResourceLibrary::instance();
    auto loader = library.getItem<TextureLoader>(url);
    if (!loader) library.addItem(url, loader = make<TextureLoader>(mipMapping));
    return loader->textureResource();
}

void TextureLoader::reloadContent(const std::string& url, Ref<TextureResource> texture, bool mipMapping) {
    auto& library = *ResourceLibrary::instance();
    // addItem() throws for a known URL, so the old loader must go first. `texture` is held by
    // value and survives that.
    library.removeItem(url);
    library.addItem(url, make<TextureLoader>(mipMapping, std::move(texture)));
}

void TextureLoader::load(const std::string& url, int) {
    // The URL marks the content as loadable again: TextureResource::upload() may then drop its
    // copy in memory, and the library reloads the file after a lost context.
    _textureResource->texURL = url;
    Loader::load(url);
}

void TextureLoader::fail(int task, const std::string& url) {
    PushServerLog::log("[TextureLoader][loadIoErrorHandler] error:" + url);
    Loader::fail(task, url);
}

void TextureLoader::loadBytes(Bytes bytes) {
    // The functions below hold this reference, so the loader stays alive until the picture has
    // been decoded.
    const auto self = std::static_pointer_cast<TextureLoader>(shared_from_this());
    const auto damaged = [self] {
        assetFiles().syncDeleteDamagedFile(self->name) ? self->Loader::load(self->name) : self->fail();
    };
    if (view(bytes).starts_with("ATF")) {
        if (_textureResource->setContentFromATF(std::move(bytes))) return finish();
        return damaged();
    }
    // The same rule as in AtlasTextureResource::premultipliedAlpha(), so that sprites blend correctly.
    const bool premultiplied = name.find(".atf") == name.npos;
    Image::decodeLater(std::move(bytes), premultiplied, [self, damaged, premultiplied](const auto& image) {
        if (!image) return damaged();
        self->_textureResource->setContentFromBitmapData(*image, self->mipMapping);
        self->_textureResource->premultiplied = premultiplied;
        self->finish();
    });
}
