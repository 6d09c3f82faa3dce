#pragma once
#include "ui/widgets/text/UIText.h"

class TextureResource;

// A text in the 3D scene, among the quads. It is drawn into its own texture when it changes.
class UIImageText : public UIText {
public:
    // Use this for texts created in code. Call it before adding the text to a parent.
    void createSprite2D();
    // These filters are applied to the letters before the outline is added.
    void setInnerFilters(std::vector<Filter> filters);
    const Ref<Sprite2D>& sprite2D() const { return _sprite2D; }
    const Ref<TextureResource>& textureResource() const { return _textureResource; }

    void setRenderLayer(uint32_t layer) override;
    void setFromXml(const XmlElement& element) override;
    void screenAdapt(double ws, double hs) override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updatePrimitive() override;

protected:
    void updateTextPosition() override { _redraw = true; }

private:
    void updateSpriteContent();

    Ref<Sprite2D> _sprite2D;
    Ref<TextureResource> _textureResource;
    std::vector<Filter> _innerFilters;
    glm::dvec2 _drawnScale{1};
    bool _redraw = true;
};
