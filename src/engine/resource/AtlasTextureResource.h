#pragma once
#include <string>
#include <unordered_map>

#include "engine/resource/TextureResource.h"
#include "runtime/base/Json.h"

class Loader;
class Sprite2D;

// One texture that holds many pictures, each with its name.
class AtlasTextureResource : public Tracked {
public:
    static constexpr uint32_t NO_LAYER = 4294967295;
    struct Frame {
        int x, y, w, h;                 // in texels from the top left
        int sourceWidth, sourceHeight;  // the size on screen
    };

    // `json` describes the pictures, or is the path of the file that does.
    AtlasTextureResource(const Json& json, const std::string& texturePath, int format, bool mipmap = false,
                         uint32_t layer = NO_LAYER, std::string userData = {});

    int format;  // "diffuseFormat" of what shows it
    const uint32_t layer;
    std::string userData;  // of whoever has made it

    const Ref<TextureResource>& textureResource() const { return _textureResource; }
    bool premultipliedAlpha() const { return !_isAtf; }
    int imageWidth() const { return _imageWidth; }
    int imageHeight() const { return _imageHeight; }
    double scale() const { return _scale; }  // texels a unit
    bool hasFrame(const std::string& name) const { return _frames.contains(name); }
    const Frame& getFrame(const std::string& name) const;  // an Error where there is none
    int getFrameWidth(const std::string& name) const { return getFrame(name).sourceWidth; }
    int getFrameHeight(const std::string& name) const { return getFrame(name).sourceHeight; }
    // The rows that make the texture coordinates of a corner; nothing where there is no such picture.
    glm::vec4 getUMultipy(const std::string& name) const;
    glm::vec4 getVMultipy(const std::string& name) const;

    // The sprite fades after so many milliseconds, once its owner starts the animation.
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
