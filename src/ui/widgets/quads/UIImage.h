#pragma once
#include "ui/core/UIView.h"

class AnimationController;
class AtlasTextureResource;
class TextureResource;

// A picture drawn as a quad: a frame of an atlas that a parent or the window has, a separate ".png", or a
// given texture. To create one in code:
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
    double rotateRadians = 0;  // used from the next createSprite2D on; requires useVisibility

    // The quad has the size of the view or, if the view has none, that of the picture. A picture that is
    // larger than the window minus the margins `cutX` and `cutY` is cut off at the side named by `cut`.
    void createSprite2D(std::string_view cut = {}, double cutX = 0, double cutY = 0,
                        const Ref<TextureResource>& texture = {}, bool noFixd = false);
    const Ref<Sprite2D>& sprite2D() const { return _sprite2D; }  // null until it is created
    void setSprite2D(const Ref<Sprite2D>& sprite);               // the view takes the size of `sprite`
    // Returns the atlas that contains `frame`. Searches the atlases of the nearest parent first, and those of
    // the window last.
    Ref<AtlasTextureResource> getAtlasTextureResource(const std::string& frame) const;
    void setFrame(const std::string& frame);  // shows another frame of the same atlas, at the same size

    // The share of the view's width that the picture fills.
    double widthPercent() const { return _widthPercent; }
    void setWidthPercent(double share) { change(_widthPercent, std::clamp(share, 0.001, 1.0)); }
    // Rotates the picture about a point on the screen.
    void rotateBy(double radians, double pivotX, double pivotY);

    // A flash of 1.1 seconds: add it once, then play it.
    void addHLController();
    // `stopped` is called when this flash ends, and again when each later one ends.
    void playHL(const Callback<AnimationController&>& stopped = {});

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
    uint32_t _showtime = 0;    // ms for which the quad's animation shows it before fading it out; 0: no fade
    uint32_t _imageLayer = 0;  // the quad's layer; 0: the default layer for its picture
    bool _filpU = false, _filpV = false, _tiled = false;
};
