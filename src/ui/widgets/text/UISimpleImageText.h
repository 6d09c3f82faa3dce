#pragma once
#include "ui/widgets/text/UIText.h"

// A text in the 3D scene that changes often, such as a clock. Its owner sets the possible characters once.
// They are drawn into a texture that all texts of the same style share, and each displayed character is a
// quad:
//
//     clock->setFormat("ALTERNAN CFF", 30, "#EAE8D6");
//     clock->setPattern("0123456789:?-");
//     clock->setText("2:05");
class UISimpleImageText : public UIText {
public:
    void setRenderLayer(uint32_t layer) override;
    void setFromXml(const XmlElement& element) override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void updatePrimitive() override;

    struct Glyphs;

protected:
    void setSimpleText(const std::string& text) override;
    void updateTextPosition() override { _glyphs = nullptr; }

private:
    Ref<Glyphs> takeGlyphs() const;
    Sprite2D& sprite(size_t index);

    std::vector<Ref<Sprite2D>> _sprites;  // one per character; hidden beyond the end of the text
    Ref<Glyphs> _glyphs;                  // null until the next update after a change
};
