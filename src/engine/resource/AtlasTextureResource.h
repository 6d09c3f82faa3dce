#pragma once
#include <string>
#include <unordered_map>

#include "engine/resource/TextureResource.h"
#include "runtime/base/Json.h"

class Loader;
class Sprite2D;

// A texture atlas: many named pictures in one texture.
class AtlasTextureResource : public Tracked {
public:
    static constexpr uint32_t NO_LAYER = 4294967295;
    struct Frame {
        int x, y, w, h;                 // in texels from the top left
        int sourceWidth, sourceHeight;  // the size on screen
    };

    // `json` is the description of the pictures, or the path of the file that contains it.
    AtlasTextureResource(const Json& json, const std::string& texturePath, int format, bool mipmap = false,
                         uint32_t layer = NO_LAYER, std::string userData = {});

    int format;  // the "diffuseFormat" of sprites that use this atlas
    const uint32_t layer;
    std::string userData;  // free for use by the creator

    const Ref<TextureResource>& textureResource() const { return _textureResource; }
    bool premultipliedAlpha() const { return !_isAtf; }
    int imageWidth() const { return _imageWidth; }
    int imageHeight() const { return _imageHeight; }
    double scale() const { return _scale; }  // texels per layout pixel
    bool hasFrame(const std::string& name) const { return _frames.contains(name); }
    const Frame& getFrame(const std::string& name) const;  // throws an Error if there is none
    int getFrameWidth(const std::string& name) const { return getFrame(name).sourceWidth; }
    int getFrameHeight(const std::string& name) const { return getFrame(name).sourceHeight; }
    // At the corner (x, y) of a quad, u or v is the dot product of the result and (x, y, 1, 0). Return 0 if
    // there is no such picture.
    glm::vec4 getUMultipy(const std::string& name) const;
    glm::vec4 getVMultipy(const std::string& name) const;

    // Adds an animation that fades the sprite out after `showTime` milliseconds. The sprite's owner starts
    // it.
    static void createShowTime(Sprite2D& sprite, uint32_t showTime);

private:
    void describe(const Json& json);
    void loaded(Loader& loader);

    const bool _isAtf;
    Ref<TextureResource> _textureResource;
    int _imageWidth = 0, _imageHeight = 0;
    double _scale = 1;
    std::unordered_map<std::string, Frame> _frames;
};
