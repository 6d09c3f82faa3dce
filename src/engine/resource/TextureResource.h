#pragma once
#include <memory>

#include "engine/resource/GpuResource.h"
#include "runtime/gpu/Gpu.h"

// A texture of the scene, uploaded to the GPU at its first use. width() and height() are powers of two. A
// smaller picture isn't enlarged to that size, since texture coordinates range from 0 to 1 at any size.
class TextureResource : public GpuResource, public std::enable_shared_from_this<TextureResource> {
public:
    TextureResource() : GpuResource(Texture) {}
    TextureResource(int width, int height) : TextureResource() { setSize(width, height); }

    std::string texURL;         // the source file, which is loaded again after a lost context
    bool premultiplied = true;  // colours are multiplied by alpha; false for compressed files

    int width() const { return _width; }  // 0 without content
    int height() const { return _height; }
    int samplerFormat() const { return static_cast<int>(_format); }

    // Makes the texture a render target. Both sides must be powers of two.
    void setSize(int width, int height);
    void setContentFromBitmapData(Image image, bool mipmap, bool downSample = false);
    bool setContentFromATF(Bytes bytes);  // returns false and changes nothing if the file is damaged

    const Ref<GpuTexture>& getTexture(GpuContext& context);  // a grey placeholder until the file has loaded
    void onLostContext();

private:
    void dispose();
    void upload(GpuContext& context);
    void take(int width, int height, GpuFormat format, bool mipmap);

    int _width = 0, _height = 0;
    GpuFormat _format = GpuFormat::Plain;
    bool _mipmap = false, _update = false;
    Image _bitmapData;
    Bytes _atf;
    Ref<GpuTexture> _texture;
    uint32_t _context = 0;
    int64_t _retryAt = 0;  // ms; set after a failed upload
};
