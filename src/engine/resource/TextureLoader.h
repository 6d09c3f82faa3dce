#pragma once
#include "engine/resource/Loader.h"
#include "engine/resource/TextureResource.h"

// Loads a texture: a GPU-compressed file, or a PNG or JPEG picture. The content decides, not the extension.
class TextureLoader : public Loader {
public:
    explicit TextureLoader(bool mipMapping = true, Ref<TextureResource> texture = make<TextureResource>())
        : Loader("TextureLoader"), mipMapping(mipMapping), _textureResource(std::move(texture)) {}

    const bool mipMapping;  // only for pictures: compressed files contain their mipmaps

    // Returns the shared texture of a URL, which is empty until its file has loaded.
    static Ref<TextureResource> load(const std::string& url, bool mipMapping = true);
    static void reloadContent(const std::string& url, Ref<TextureResource> texture, bool mipMapping = true);

    Ref<TextureResource> textureResource() const override { return _textureResource; }
    void load(const std::string& url, int retry) override;
    void loadBytes(Bytes bytes) override;

protected:
    void fail(int task = 0, const std::string& url = {}) override;

private:
    Ref<TextureResource> _textureResource;
};
