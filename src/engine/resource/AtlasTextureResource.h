#pragma once
#include <map>
#include <string>

#include "engine/resource/TextureResource.h"
#include "runtime/Error.h"

// One texture that holds many pictures, each with its name.
class AtlasTextureResource : public Tracked {
public:
    struct Frame {
        int x, y, w, h;                 // in texels from the top left
        int sourceWidth, sourceHeight;  // the size on screen
    };
    AtlasTextureResource(Ref<TextureResource> texture, int imageWidth, int imageHeight,
                         std::map<std::string, Frame> frames)
        : _texture(std::move(texture)),
          _width(imageWidth),
          _height(imageHeight),
          _frames(std::move(frames)) {}

    const Ref<TextureResource>& textureResource() const { return _texture; }
    int imageWidth() const { return _width; }
    int imageHeight() const { return _height; }
    bool hasFrame(const std::string& name) const { return _frames.contains(name); }
    const Frame& getFrame(const std::string& name) const {
        const auto found = _frames.find(name);
        if (found == _frames.end()) throw Error("[AtlasTextureResource] no frame " + name);
        return found->second;
    }
    int getFrameWidth(const std::string& name) const { return getFrame(name).sourceWidth; }
    int getFrameHeight(const std::string& name) const { return getFrame(name).sourceHeight; }

private:
    Ref<TextureResource> _texture;
    int _width, _height;
    std::map<std::string, Frame> _frames;
};
