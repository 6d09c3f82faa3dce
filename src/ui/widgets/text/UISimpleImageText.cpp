/*
 * Shows a text as one quad per character, cut from a texture that holds all characters of the
 * pattern. The base class composes only the pattern; a new text is merely stored, and
 * updatePrimitive() then rearranges the quads without drawing any letters. A change of style or
 * layout drops `_glyphs`, and the next update takes a matching set from takeGlyphs() or draws a
 * new one.
 */
#include "ui/widgets/text/UISimpleImageText.h"

#include <glm/gtx/matrix_transform_2d.hpp>

#include "engine/resource/TextureResource.h"
#include "engine/scene/Group.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Unicode.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewContainer.h"
#include "ui/core/UIViewFactory.h"

namespace {
const ViewType<UISimpleImageText> simpleimagetext{"simpleimagetext"};
}

struct UISimpleImageText::Glyphs {
    struct Look {
        TextRun pattern;
        std::vector<Filter> filters;
        glm::dvec2 ratio;
        friend bool operator==(const Look&, const Look&) = default;
    } look;
    Ref<TextureResource> texture = make<TextureResource>();
    glm::dvec2 size{0};  // size of the texture; like the frames, in screen pixels
    struct Frame {
        double begin = 0, width = 0;
    };
    std::map<char32_t, Frame> frames = {};
};

// Widgets of the same style share the glyphs that the first of them has drawn, as long as any of them exists.
Ref<UISimpleImageText::Glyphs> UISimpleImageText::takeGlyphs() const {
    // Weak pointers, so the list itself keeps no texture alive.
    static std::vector<std::weak_ptr<Glyphs>> shared;
    const Glyphs::Look look{{patternText(), format()}, filters(), screenAdaptRatio()};
    // Must come before the search, which uses the result of lock() without checking it for null.
    std::erase_if(shared, [](const auto& glyphs) { return glyphs.expired(); });
    for (const auto& some : shared) {
        if (const auto glyphs = some.lock(); glyphs->look == look) return glyphs;
    }
    const auto glyphs = make<Glyphs>(look);
    shared.push_back(glyphs);

    TextLine& line = *lines()[0];
    const Box box = line.contentBox();
    const double above = blurY() + _patternVSpace;
    Image image(static_cast<int>(std::ceil((box.width + 2 * blurX()) * look.ratio.x)),
                static_cast<int>(std::ceil((box.height + 2 * above) * look.ratio.y)));
    // The shift is in layout units, since it applies before the scaling. It leaves room for the
    // blur at the left and moves the top of the box down to `above`.
    image.draw(line,
               glm::translate(glm::scale(glm::dmat3(1), look.ratio), glm::dvec2{blurX(), above - box.y}));
    glyphs->size = {image.width(), image.height()};
    const std::u32string characters = fromUtf8(patternText());
    for (size_t i = 0; i < std::min(characters.size(), line.atoms()); ++i) {
        const Box atom = line.atomBounds(i);
        // The line was drawn `blurX()` further right, so a frame that begins at atom.x has the
        // blur on both sides. With a ratio of 1 and a blur of 2, a letter at 10 with width 8
        // covers 12 to 20, and its frame 10 to 22. For the repeated spaces, insert() keeps the
        // first frame.
        glyphs->frames.insert(
            {characters[i], {atom.x * look.ratio.x, (atom.width + 2 * blurX()) * look.ratio.x}});
    }
    glyphs->texture->setContentFromBitmapData(std::move(image), false);
    return glyphs;
}

void UISimpleImageText::setSimpleText(const std::string& text) {
    if (text == _contentText) return;
    _contentText = text;
    setNeedUpdatePrimitive(true);
}

void UISimpleImageText::setRenderLayer(uint32_t layer) {
    UIText::setRenderLayer(layer);
    for (const auto& sprite : _sprites) sprite->setLayer(layer);
}

void UISimpleImageText::setFromXml(const XmlElement& element) {
    UIText::setFromXml(element);
    setRenderLayer(element.attribute("textlayer").as_uint(renderLayer()));
}

void UISimpleImageText::addToParent(UIView* parent) {
    UIText::addToParent(parent);
    // The quads replace the composed lines, which would otherwise show the whole pattern.
    container()->removeFromParent();
    auto* group = dynamic_cast<UIViewContainer*>(parent);
    for (const auto& sprite : _sprites) {
        if (group) group->group3D()->addChild(sprite);
    }
}

void UISimpleImageText::removeFromParent(bool needDispose) {
    for (const auto& sprite : _sprites) sprite->setParent(nullptr);
    UIText::removeFromParent(needDispose);
}

Sprite2D& UISimpleImageText::sprite(size_t index) {
    // Callers count upwards from 0, so an index is at most one past the existing quads. Quads made
    // before the text has a parent are attached in addToParent().
    if (index == _sprites.size()) {
        _sprites.push_back(make<Sprite2D>(0, 0, 1, 1, nullptr, useVisibility));
        _sprites[index]->setLayer(renderLayer());
        if (auto* group = dynamic_cast<UIViewContainer*>(parent()))
            group->group3D()->addChild(_sprites[index]);
    }
    return *_sprites[index];
}

void UISimpleImageText::updatePrimitive() {
    const glm::dvec2 ratio = screenAdaptRatio();
    // Glyphs are drawn in screen pixels, so a new screen ratio needs a new set.
    if (!lines().empty() && (!_glyphs || _glyphs->look.ratio != ratio)) {
        _glyphs = takeGlyphs();
        const Box box = lines()[0]->contentBox();
        setWidth(getAdaptX(box.width * scaleX()));
        setHeight(getAdaptY(box.height * scaleY()));
    }
    UIView::updatePrimitive();
    const std::u32string text = _glyphs ? fromUtf8(_contentText) : U"";
    double run = 0;
    // Neighbouring frames overlap by one blur width: a frame of 12 with a blur of 2 advances the
    // pen by 10. A character outside the pattern gets an empty frame here, and its quad has no
    // width.
    for (const char32_t character : text) run += _glyphs->frames[character].width - getAdaptX(blurX());
    const double free = width() - run;
    double pen = absX() + (isBorder(WEST_BORDER) ? 0 : isBorder(EAST_BORDER) ? free : free / 2);
    for (size_t i = 0; i < text.size(); ++i) {
        // Aligns the texture's pixels with the screen's, so that the letters stay sharp.
        const auto& [begin, width] = _glyphs->frames[text[i]];
        // A frame from 10.4 to 22.7 is widened to the pixels 10 to 23. The quad then starts 0.4
        // further left, so the letter itself stays in place.
        const double first = std::floor(begin), pixels = std::ceil(begin + width) - first;
        Sprite2D& quad = sprite(i);
        quad.name = _contentText + ":" + toUtf8(text[i]);
        quad.setDiffuseMap(_glyphs->texture);
        quad.setFrame(first, 0, pixels, _glyphs->size.y, _glyphs->size.x, _glyphs->size.y);
        quad.setX(std::round(pen + first - begin));
        quad.setY(std::round(absY() - getAdaptY(blurY())));
        quad.setWidth(pixels);
        quad.setHeight(_glyphs->size.y);
        if (canSetAlpha(quad)) quad.setAlpha(computedAlpha());
        pen += width - getAdaptX(blurX());
    }
    // Quads left over from a longer text are hidden and kept for reuse.
    for (size_t i = 0; i < _sprites.size(); ++i) _sprites[i]->setVisible(visible() && i < text.size());
}
