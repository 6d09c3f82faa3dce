#include "engine/resource/TextureResource.h"

#include <bit>

#include "runtime/Error.h"

void TextureResource::setSize(int width, int height) {
    if (!std::has_single_bit(unsigned(width)) || !std::has_single_bit(unsigned(height))) {
        throw Error("The size must be a power of 2.");
    }
    dispose();
    _width = width;
    _height = height;
}

void TextureResource::setContentFromBitmapData(Image image, bool mipmap) {
    setSize(image.width(), image.height());
    _image = std::move(image);
    _mipmap = mipmap;
}

const Ref<GpuTexture>& TextureResource::getTexture(GpuContext& context) {
    if (!_width || (_texture && _context == context.number)) return _texture;
    _context = context.number;
    if (_image.empty()) return _texture = context.createRenderTexture(_width, _height);
    const int levels = _mipmap ? GpuContext::allLevels(_width, _height) : 1;
    _texture = context.createTexture(_width, _height, GpuFormat::Plain, levels);
    context.upload(*_texture, _image);
    return _texture;
}

void TextureResource::dispose() {
    _width = _height = 0;
    _image = {};
    _texture = nullptr;
}
