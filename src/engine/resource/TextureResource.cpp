/*
 * Keeps a texture's content in memory until getTexture() uploads it to the GPU. The functions that
 * set a size or content call take(), which marks an upload as due; the next getTexture() carries
 * it out. While there is no GPU texture, a shared grey one is returned instead. Content with a URL
 * is dropped after its upload, and onLostContext() leaves such a texture empty until the file has
 * been loaded again.
 */
#include "engine/resource/TextureResource.h"

#include <bit>

#include "engine/resource/EngineSettings.h"
#include "net/PushServerLog.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

namespace {

// Limits `side` to the maximum texture size and scales `other` with it.
void limit(int& side, int& other) {
    const int most = engineSettings().textureMaxSize;
    if (side <= most) return;
    // With a maximum of 2048, a side of 8192 is divided by 4, so an `other` of 1024 becomes 256. A
    // very narrow texture keeps at least 1 pixel.
    other = std::max(1, other / (side / most));
    side = most;
}

const Ref<GpuTexture>& placeholder(GpuContext& context) {
    static Ref<GpuTexture> texture;
    static uint32_t made = 0;
    // Stores the new context number and compares the old one in one step, so the grey texture is
    // made once per context.
    if (std::exchange(made, context.number) != context.number) {
        Image grey(1, 1);
        const uint32_t pixel = 0xFF4C4C4C;
        std::memcpy(grey.edit(), &pixel, sizeof pixel);
        texture = context.createTexture(1, 1);
        context.upload(*texture, grey);
    }
    return texture;
}

}  // namespace

void TextureResource::take(int width, int height, GpuFormat format, bool mipmap) {
    _width = width;
    _height = height;
    _format = format;
    _mipmap = mipmap;
    _update = true;
    // New content is tried at once, even if the upload of the old content failed less than a
    // second ago.
    _retryAt = 0;
}

void TextureResource::setSize(int width, int height) {
    // This also rejects 0, which isn't a power of 2. With neither content nor a URL, upload() will
    // create a render texture of this size.
    if (!std::has_single_bit(unsigned(width)) || !std::has_single_bit(unsigned(height)))
        throw Error("The size must be a power of 2.");
    _bitmapData = {};
    _atf = Bytes();
    take(width, height, GpuFormat::Plain, false);
}

void TextureResource::setContentFromBitmapData(Image image, bool mipmap, bool downSample) {
    if (image.empty()) return dispose();
    const auto side = [downSample](unsigned pixels) {
        // Rounds to a power of 2: 300 becomes 256 with `downSample`, otherwise 512.
        return static_cast<int>(downSample ? std::bit_floor(pixels) : std::bit_ceil(pixels));
    };
    int width = side(image.width()), height = side(image.height());
    // Each call limits one side and shrinks the other in proportion, so both are needed.
    limit(width, height);
    limit(height, width);
    // Pictures are only scaled down. One of 300 x 200 that is rounded up to 512 x 256 keeps its
    // own pixels, and upload() uses the size of the bitmap, not `_width` and `_height`.
    if (image.width() > width || image.height() > height)
        image = image.scaled(std::min(image.width(), width), std::min(image.height(), height), true);
    _bitmapData = std::move(image);
    _atf = Bytes();
    premultiplied = true;
    take(width, height, GpuFormat::Plain, mipmap);
}

bool TextureResource::setContentFromATF(Bytes bytes) {
    // Checked before anything is changed, so invalid bytes leave the previous content in place.
    const auto image = CompressedImage::read(bytes);
    if (!image) return false;
    take(image->width, image->height, image->format, image->levels.size() > 1);
    _atf = std::move(bytes);
    _bitmapData = {};
    premultiplied = false;
    return true;
}

const Ref<GpuTexture>& TextureResource::getTexture(GpuContext& context) {
    // A texture belongs to the context that created it, so a new context number discards it and
    // makes an upload due.
    if (std::exchange(_context, context.number) != context.number) {
        _texture = nullptr;
        _update = true;
    }
    // A width of 0 means that there is no content yet, so only the placeholder is returned.
    if (_width && _update && rt().clock.ms() >= _retryAt) {
        try {
            upload(context);
        } catch (const std::exception& error) {
            const std::string text = "[getTexture] error:" + std::string(error.what());
            logLine(text);
            PushServerLog::log(text);
            // `_update` is still set, since upload() clears it only at its end. The upload is
            // therefore repeated at the first call after a second, with the placeholder shown
            // until then.
            _texture = nullptr;
            _retryAt = rt().clock.ms() + 1000;  // tries again later, when there may be enough memory
        }
    }
    return _texture ? _texture : placeholder(context);
}

void TextureResource::upload(GpuContext& context) {
    // An existing texture is reused if size, format and levels match, which saves creating a new
    // one. A render texture is never reused for content.
    const auto fits = [this](int width, int height, int levels) {
        return _texture && !_texture->target && _texture->width == width && _texture->height == height &&
               _texture->format == _format && _texture->levels == levels;
    };
    if (!_atf.empty()) {
        // setContentFromATF() has already read these bytes successfully, so a result is expected
        // here.
        const auto image = CompressedImage::read(_atf).value();
        const int levels = static_cast<int>(image.levels.size());
        if (!fits(_width, _height, levels))
            _texture = context.createTexture(_width, _height, _format, levels);
        context.upload(*_texture, image);
    } else if (!_bitmapData.empty()) {
        const int width = _bitmapData.width(), height = _bitmapData.height();
        const int levels = _mipmap ? GpuContext::allLevels(width, height) : 1;
        if (!fits(width, height, levels))
            _texture = context.createTexture(width, height, GpuFormat::Plain, levels);
        context.upload(*_texture, _bitmapData);
    } else if (texURL.empty()) {
        _texture = context.createRenderTexture(_width, _height);
    }
    _update = false;
    // Content without a URL can't be loaded again, so it is kept for the next context. iOS is the
    // exception, where the library restores nothing after a lost context.
    if (texURL.empty() && rt().app.device() != DeviceKind::IOS) return;
    _bitmapData = {};
    _atf = Bytes();
}

void TextureResource::onLostContext() {
    _texture = nullptr;
    _update = true;
    if (texURL.empty()) return;
    // The size of 0 keeps getTexture() from uploading until the reload calls take(). `texURL` must
    // stay, because the library reads it afterwards to start that reload.
    _width = _height = 0;
    _bitmapData = {};
    _atf = Bytes();
}

void TextureResource::dispose() {
    // Without a URL, the library won't reload this texture after a lost context.
    texURL.clear();
    _width = _height = 0;
    _bitmapData = {};
    _atf = Bytes();
    _texture = nullptr;
}
