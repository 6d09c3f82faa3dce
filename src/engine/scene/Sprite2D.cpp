/*
 * Keeps the sprite's rectangle on the screen apart from the part of the image that it shows.
 * Changing one leaves the other alone, so a mismatch stretches the picture. setFrame() derives the
 * linear functions _u and _v from the frame, and the repeat and mirror settings then modify these
 * in place. Texture, layer and wrapping live in the material, where SpriteBatch reads them;
 * position, size and visibility settings are plain fields.
 */
#include "engine/scene/Sprite2D.h"

#include <cmath>

#include "engine/render/BasicProperties.h"
#include "engine/resource/AtlasTextureResource.h"

Sprite2D::Sprite2D(double x, double y, double width, double height, const Ref<TextureResource>& diffuseMap,
                   bool useVisibility, const PropertySet& properties)
    : Mesh(nullptr, make<Material>(nullptr, properties)),
      _area{x, y, width, height},
      _useVisibility(useVisibility) {
    material()->setProperty(BasicProperties::DIFFUSE_WRAPPING, 0);
    setDiffuseMap(diffuseMap);
    // The frame and the image get the same size here, so u and v run from 0 to 1 and the whole
    // texture is shown, whatever its real size.
    setFrame(0, 0, width, height, width, height);
}

Ref<Sprite2D> Sprite2D::createFromTextureResource(const Ref<TextureResource>& resource, double x, double y,
                                                  bool useVisibility) {
    return make<Sprite2D>(x, y, resource->width(), resource->height(), resource, useVisibility);
}

Ref<Sprite2D> Sprite2D::createFromAtlasTextureResource(const AtlasTextureResource& resource,
                                                       const std::string& bitmapName, double x, double y,
                                                       bool useVisibility, std::string_view cut, double cutX,
                                                       double cutY, bool noFixd) {
    const auto sprite =
        make<Sprite2D>(x, y, resource.getFrameWidth(bitmapName), resource.getFrameHeight(bitmapName),
                       resource.textureResource(), useVisibility);
    setAtlasFrameDependsDevice(*sprite, resource, bitmapName, cut, cutX, cutY, noFixd);
    return sprite;
}

void Sprite2D::setAtlasFrame(Sprite2D& sprite, const AtlasTextureResource& resource,
                             const std::string& bitmapName) {
    const auto& frame = resource.getFrame(bitmapName);
    sprite.name = bitmapName;
    sprite.setFrame(frame.x, frame.y, frame.w, frame.h, resource.imageWidth(), resource.imageHeight());
}

void Sprite2D::setAtlasFrameDependsDevice(Sprite2D& sprite, const AtlasTextureResource& resource,
                                          const std::string& bitmapName, std::string_view cut, double cutX,
                                          double cutY, bool noFixd) {
    const auto& frame = resource.getFrame(bitmapName);
    // Frames are measured in texels, the layout in pixels. With a scale of 2, a frame 2400 texels
    // wide is 1200 pixels wide; in a window of 1024 with no margin, 176 pixels are too many.
    const double scale = resource.scale(), width = frame.w / scale, height = frame.h / scale;
    const double tooWide = noFixd ? 0 : std::max(width - (windowSize.x - cutX), 0.),
                 tooHigh = noFixd ? 0 : std::max(height - (windowSize.y - cutY), 0.);
    const auto start = [&](std::string_view all, std::string_view none, double surplus) {
        // Back in texels, those 176 pixels move the start of the frame by 352 for "left", by 0 for
        // "right" and by 176 otherwise, when both sides lose the same.
        return scale * (cut == all ? surplus : cut == none ? 0 : surplus / 2);
    };
    sprite.name = bitmapName;
    sprite.setWidth(width - tooWide);
    sprite.setHeight(height - tooHigh);
    sprite.setFrame(frame.x + start("left", "right", tooWide), frame.y + start("up", "down", tooHigh),
                    sprite.width() * scale, sprite.height() * scale, resource.imageWidth(),
                    resource.imageHeight());
}

void Sprite2D::setFrame(double frameX, double frameY, double frameWidth, double frameHeight,
                        double imageWidth, double imageHeight) {
    _frame = {frameX, frameY, frameWidth, frameHeight};
    _image = {imageWidth, imageHeight};
    _u = {frameWidth / imageWidth, 0, frameX / imageWidth};
    _v = {0, frameHeight / imageHeight, frameY / imageHeight};
}

// The box keeps the sprite's centre. A sprite of 100 by 50 at (0, 0), turned by a right angle,
// gets a box of 50 by 100 at (25, -25). The absolute values make this work in every quadrant.
Box Sprite2D::rotatedArea() const {
    const double sine = std::abs(std::sin(_rotate)), cosine = std::abs(std::cos(_rotate));
    const double width = _area.width * cosine + _area.height * sine,
                 height = _area.width * sine + _area.height * cosine;
    return {_area.x + (_area.width - width) / 2, _area.y + (_area.height - height) / 2, width, height};
}

// Multiplies in place: 3 repeats of a whole image make u run from 0 to 3, and a further call with
// 2 makes it run to 6.
void Sprite2D::repeat(double& scale, double times) {
    material()->setProperty(BasicProperties::DIFFUSE_WRAPPING, times == 1 ? 0 : 1);
    scale = times == 1 ? 1 : scale * times;
}

// Mirrors the picture. Starts one texel inside the frame's far edge; otherwise the neighbour in the atlas
// would show.
void Sprite2D::setFilpU(bool on) {
    if (on) _u = {-_u.x, _u.y, (_frame.x + _frame.width - 1) / _image.x};
}
void Sprite2D::setFilpV(bool on) {
    if (on) _v = {_v.x, -_v.y, (_frame.y + _frame.height - 1) / _image.y};
}

void Sprite2D::setDiffuseMap(const Ref<TextureResource>& texture) {
    material()->setProperty(BasicProperties::DIFFUSE_MAP, texture);
}
// Falls back to 10, the same layer that SpriteBatch::read() assumes.
double Sprite2D::layer() const { return material()->getProperty(BasicProperties::LAYER).number(10); }
void Sprite2D::setLayer(double layer) { material()->setProperty(BasicProperties::LAYER, layer); }

Animated::Setter Sprite2D::animatedProperty(std::string_view path) {
    const auto with = [this](void (Sprite2D::*set)(double)) -> Setter {
        // The setter keeps a plain pointer to the sprite and must not be called after the sprite
        // is gone.
        return [this, set](double value) { (this->*set)(value); };
    };
    if (path == "alpha") return with(&Sprite2D::setAlpha);
    if (path == "x") return with(&Sprite2D::setX);
    if (path == "y") return with(&Sprite2D::setY);
    if (path == "width") return with(&Sprite2D::setWidth);
    if (path == "height") return with(&Sprite2D::setHeight);
    if (path == "rotate") return with(&Sprite2D::setRotate);
    if (path == "verticalPercent") return with(&Sprite2D::setVerticalPercent);
    if (path == "horizontalPercent") return with(&Sprite2D::setHorizontalPercent);
    return Mesh::animatedProperty(path);
}
