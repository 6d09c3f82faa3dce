#pragma once
#include "runtime/Gpu.h"

// A texture of the scene, on the card from its first use on.
class TextureResource {
public:
    TextureResource() = default;
    TextureResource(int width, int height) { setSize(width, height); }

    bool premultiplied = true;  // its colours by their alpha; those of compressed files are not

    int width() const { return _width; }
    int height() const { return _height; }
    void setSize(int width, int height);  // powers of two; without content it is drawn into
    void setContentFromBitmapData(Image image, bool mipmap);

    const Ref<GpuTexture>& getTexture(GpuContext& context);  // null while it has no content
    void dispose();

private:
    int _width = 0, _height = 0;
    bool _mipmap = false;
    Image _image;
    Ref<GpuTexture> _texture;
    uint32_t _context = 0;
};
