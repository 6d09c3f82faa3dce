#pragma once
#include "ui/core/UIView.h"

class AnimationController;
class AtlasTextureResource;
class TextureResource;

// A picture of the quad layer: a frame of an atlas in reach, a loose ".png", or one that it loads. Code makes
// one so:
//
//     const auto dot = make<UIImage>();
//     dot->setName("dot");
//     dot->filename = "Dot.png";
//     page->addChild(dot);
//     dot->createSprite2D();
class UIImage : public UIView {
public:
    UIImage() { setTouchable(false); }

    std::string filename;      // shown from the next createSprite2D on
    double rotateRadians = 0;  // likewise; only one that uses visibility turns

    // As large as the picture, unless the view has a size. What is larger than the window less the margins is
    // cut off, at the side that `cut` names.
    void createSprite2D(std::string_view cut = {}, double cutX = 0, double cutY = 0,
                        const Ref<TextureResource>& texture = {}, bool noFixd = false);
    const Ref<Sprite2D>& sprite2D() const { return _sprite2D; }  // null until it is created
    void setSprite2D(const Ref<Sprite2D>& sprite);               // the view becomes as large
    Ref<AtlasTextureResource> getAtlasTextureResource(const std::string& frame) const;  // the nearest
    void setFrame(const std::string& frame);  // another one of the same atlas, at the same size

    // The picture is squeezed to this share of the view.
    double widthPercent() const { return _widthPercent; }
    void setWidthPercent(double share) { change(_widthPercent, std::clamp(share, 0.001, 1.0)); }
    void rotateBy(double radians, double pivotX, double pivotY);  // about a point of the screen

    // A flash of 1.1 seconds.
    void addHLController();
    void playHL(const Callback<AnimationController&>& stopped = {});  // told of this flash and all later ones

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updatePrimitive() override;
    void setFromXml(const XmlElement& element) override;
    Number number(std::string_view name) override;

private:
    void joinGroup();
    void dropSprite();
    void mirror(Sprite2D& quad) const;
    void tile(const AtlasTextureResource& atlas);

    Ref<Sprite2D> _sprite2D;
    double _widthPercent = 1;
    uint32_t _showtime = 0;    // ms until it fades, once somebody plays that; 0: never
    uint32_t _imageLayer = 0;  // 0: as its picture wants
    bool _filpU = false, _filpV = false, _tiled = false;
};
