#pragma once
#include <optional>

#include "engine/scene/Mesh.h"
#include "runtime/display/Node.h"

class AtlasTextureResource;

// A textured quad of the user interface. It is part of the 3D scene but positioned in the viewport's pixels,
// from the top left. SpriteBatch draws all of them together.
//
// Its material has the properties "layer" (higher layers cover lower ones), "blending" and "diffuseWrapping".
class Sprite2D final : public Mesh {
public:
    // The sprite can only be rotated, transparent or partly shown if `useVisibility` is true.
    explicit Sprite2D(double x = 0, double y = 0, double width = 128, double height = 128,
                      const Ref<TextureResource>& diffuseMap = {}, bool useVisibility = false,
                      const PropertySet& properties = {});
    static Ref<Sprite2D> createFromTextureResource(const Ref<TextureResource>& resource, double x, double y,
                                                   bool useVisibility = false);
    static Ref<Sprite2D> createFromAtlasTextureResource(const AtlasTextureResource& resource,
                                                        const std::string& bitmapName, double x, double y,
                                                        bool useVisibility = false, std::string_view cut = {},
                                                        double cutX = 0, double cutY = 0,
                                                        bool noFixd = false);

    static void setAtlasFrame(Sprite2D& sprite, const AtlasTextureResource& resource,
                              const std::string& bitmapName);
    // Crops a picture that is larger than the window minus the margins `cutX` and `cutY`: only on the side
    // that `cut` names ("left", "right", "up" or "down"), otherwise equally on both sides.
    static void setAtlasFrameDependsDevice(Sprite2D& sprite, const AtlasTextureResource& resource,
                                           const std::string& bitmapName, std::string_view cut, double cutX,
                                           double cutY, bool noFixd = false);
    inline static glm::dvec2 windowSize{1024, 640};  // in layout pixels; updated by the window

    // The texture coordinate u of the corner (x, y) is dot(uMultipy(), {x, y, 1}); v is computed likewise.
    // The top left corner is (0, 0).
    const glm::dvec3& uMultipy() const { return _u; }
    const glm::dvec3& vMultipy() const { return _v; }

    // Sets the part of the image that is shown, in texels.
    void setFrame(double frameX, double frameY, double frameWidth, double frameHeight, double imageWidth,
                  double imageHeight);
    double frameWidth() const { return _frame.width; }
    double frameHeight() const { return _frame.height; }

    double x() const { return _area.x; }
    double y() const { return _area.y; }
    double width() const { return _area.width; }
    double height() const { return _area.height; }
    void setX(double x) { _area.x = x; }
    void setY(double y) { _area.y = y; }
    void setWidth(double width) { _area.width = width; }
    void setHeight(double height) { _area.height = height; }
    const Box& area() const { return _area; }
    Box rotatedArea() const;  // the bounding box after rotation

    double alpha() const { return _alpha; }
    double rotate() const { return _rotate; }                        // radians, counterclockwise
    double verticalPercent() const { return _verticalPercent; }      // 0 to 1, the part shown from the bottom
    double horizontalPercent() const { return _horizontalPercent; }  // 0 to 1, the part shown from the left
    void setAlpha(double alpha) { _alpha = alpha; }
    void setRotate(double angle) { _rotate = angle; }
    void setVerticalPercent(double share) { _verticalPercent = share; }
    void setHorizontalPercent(double share) { _horizontalPercent = share; }

    // Repeats or mirrors the picture. Call setFrame() first, since it resets these settings.
    void setRepeatU(double times) { repeat(_u.x, times); }
    void setRepeatV(double times) { repeat(_v.y, times); }
    void setFilpU(bool on);
    void setFilpV(bool on);

    void setDisable(bool gray) { _gray = gray; }
    void setDiffuseMap(const Ref<TextureResource>& texture);
    double layer() const;
    void setLayer(double layer);

    // Clips the sprite to a rectangle, in pixels.
    void setMask(double x, double y, double width, double height) { _mask = Box{x, y, width, height}; }
    void clearMask() { _mask.reset(); }

    Setter animatedProperty(std::string_view path) override;

private:
    friend class SpriteBatch;
    void repeat(double& scale, double times);

    Box _area, _frame;
    glm::dvec2 _image{1};
    std::optional<Box> _mask;
    glm::dvec3 _u{1, 0, 0}, _v{0, 1, 0};
    double _alpha = 1, _rotate = 0, _verticalPercent = 1, _horizontalPercent = 1;
    const bool _useVisibility;
    bool _gray = false;
};
