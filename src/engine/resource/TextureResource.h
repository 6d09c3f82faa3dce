#pragma once
#include <memory>

#include "engine/resource/GpuResource.h"
#include "runtime/gpu/Gpu.h"

// A texture of the scene, on the card from its first use on. Its sides are powers of two for whoever asks; a
// picture of another size lies on the card as it is, since texture coordinates don't care.
class TextureResource : public GpuResource, public std::enable_shared_from_this<TextureResource> {
public:
    TextureResource() : GpuResource(Texture) {}
    TextureResource(int width, int height) : TextureResource() { setSize(width, height); }

    std::string texURL;         // the file it came from, and comes from again after a lost context
    bool premultiplied = true;  // its colours by their alpha; those of compressed files are not

    int width() const { return _width; }  // 0 without content
    int height() const { return _height; }
    int samplerFormat() const { return static_cast<int>(_format); }

    void setSize(int width, int height);  // powers of two; without content it is drawn into
    void setContentFromBitmapData(Image image, bool mipmap, bool downSample = false);
    bool setContentFromATF(Bytes bytes);  // false for a damaged file, which changes nothing

    const Ref<GpuTexture>& getTexture(GpuContext& context);  // a grey one while it has no content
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
    int64_t _retryAt = 0;  // ms; the card has refused it
};
