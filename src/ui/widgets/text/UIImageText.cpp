/*
 * Shows a text in the 3D scene by drawing its composed lines into an image, which becomes the
 * texture of one sprite. Changes of content, filters or layout only set `_redraw`; the drawing
 * happens in updatePrimitive(), which also places the sprite. Without a sprite nothing is drawn,
 * so createSprite2D() must come before addToParent(), which puts the sprite into the parent's
 * group.
 */
#include "ui/widgets/text/UIImageText.h"

#include <glm/gtx/matrix_transform_2d.hpp>

#include "engine/resource/TextureResource.h"
#include "engine/scene/Group.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Xml.h"
#include "shell/FrameClock.h"
#include "shell/Single.h"
#include "ui/core/UIViewContainer.h"
#include "ui/core/UIViewFactory.h"

namespace {

const ViewType<UIImageText> imagetext{"imagetext"};

// Small letters are sharp only if they are drawn at the displayed size. While a tank comes nearer, its name
// grows; it is redrawn in steps of this size, not in every frame.
constexpr double ScaleStep = 0.1;

// Opening the scope resizes all visible names. Only one text is redrawn per frame; until its turn, a text is
// shown scaled.
struct RedrawBudget : OnDemand<RedrawBudget> {
    std::optional<int64_t> taken;  // the time of the last frame in which a text was redrawn
    // True for the first caller in a frame, false for later ones, because the first call stores
    // the frame's time.
    bool take() { return std::exchange(taken, frameClock()) != frameClock(); }
};

}  // namespace

void UIImageText::createSprite2D() {
    _textureResource = make<TextureResource>();
    _sprite2D = make<Sprite2D>(0, 0, 1, 1, _textureResource, useVisibility);
    _sprite2D->setLayer(renderLayer());
}

void UIImageText::setInnerFilters(std::vector<Filter> filters) {
    _innerFilters = std::move(filters);
    _redraw = true;
}

void UIImageText::setRenderLayer(uint32_t layer) {
    UIText::setRenderLayer(layer);
    if (_sprite2D) _sprite2D->setLayer(layer);
}

void UIImageText::setFromXml(const XmlElement& element) {
    UIText::setFromXml(element);
    setRenderLayer(element.attribute("textlayer").as_uint(renderLayer()));
    createSprite2D();
}

void UIImageText::screenAdapt(double ws, double hs) {
    UIText::screenAdapt(ws, hs);
    _redraw = true;
}

void UIImageText::addToParent(UIView* parent) {
    UIText::addToParent(parent);
    // The base class has just added the lines to the 2D group; left there, the text would show
    // twice.
    container()->removeFromParent();
    auto* group = dynamic_cast<UIViewContainer*>(parent);
    if (group && _sprite2D) group->group3D()->addChild(_sprite2D);
}

void UIImageText::removeFromParent(bool needDispose) {
    if (_sprite2D) _sprite2D->setParent(nullptr);
    UIText::removeFromParent(needDispose);
}

void UIImageText::updatePrimitive() {
    UIView::updatePrimitive();
    // A hidden text still passes once while its sprite is visible, so that the last line can hide
    // the sprite.
    if (!_sprite2D || (!visible() && !_sprite2D->visible())) return;
    // Rounds up to the next step: 1.23 gives 1.3. Subtracting 0.01 keeps 1.2 at 1.2 despite
    // rounding errors.
    const glm::dvec2 scale = glm::ceil(glm::dvec2{scaleX(), scaleY()} / ScaleStep - 0.01) * ScaleStep;
    // Changed content is redrawn at once and doesn't use up the frame's turn.
    if (_redraw || (scale != _drawnScale && RedrawBudget::instance()->take())) {
        _redraw = false;
        _drawnScale = scale;
        updateSpriteContent();
    } else if (scale != _drawnScale) {
        // Another text had this frame's turn, so this one asks for a further update.
        setNeedUpdatePrimitive(true);
    }
    if (canSetAlpha(*_sprite2D)) _sprite2D->setAlpha(computedAlpha());
    glm::dvec2 size{width(), height()}, place = absPosition();
    if (saveRatio()) {
        const glm::dvec2 drawn{_sprite2D->frameWidth(), _sprite2D->frameHeight()};
        // Fits the picture into the box: 200 x 50 in a box of 100 x 50 becomes 100 x 25, centred.
        size = drawn * std::min(size.x / drawn.x, size.y / drawn.y);
        place = absCenterPos() - size / 2.0;
    }
    _sprite2D->setX(std::trunc(place.x));
    _sprite2D->setY(std::trunc(place.y));
    _sprite2D->setWidth(size.x);
    _sprite2D->setHeight(size.y);
    _sprite2D->setVisible(visible());
}

void UIImageText::updateSpriteContent() {
    const glm::dvec2 size = glm::max(glm::dvec2{width() / scaleX(), height() / scaleY()} * _drawnScale, 1.0);
    drawBorder();
    std::vector<Filter> all = _innerFilters;
    all.insert(all.end(), filters().begin(), filters().end());
    // The base class resets the lines' filters whenever it composes them or changes a filter, so
    // the full list is set before each drawing.
    for (const auto& line : lines()) line->filters = all;
    Image image(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)));
    image.draw(*container(), glm::scale(glm::dmat3(1), screenAdaptRatio() * _drawnScale));
    _sprite2D->name = text();
    // The image has whole pixels, but the frame keeps the exact size. This must come before the
    // image is moved away.
    _sprite2D->setFrame(0, 0, size.x, size.y, image.width(), image.height());
    _textureResource->setContentFromBitmapData(std::move(image), false);
}
