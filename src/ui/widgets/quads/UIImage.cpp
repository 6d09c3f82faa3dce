/*
 * Connects a view in the UI tree to a quad in the scene. createSprite2D() picks the source of the
 * picture, builds the quad and passes it to setSprite2D(), which puts it into the parent's group
 * and gives the view its size. From then on the view is the master: updatePrimitive() copies
 * position, size, visibility and alpha from the view to the quad. Leaving the parent drops the
 * quad, so an image that is added again needs a new one. Methods that work on the quad do nothing
 * while there is none.
 */
#include "ui/widgets/quads/UIImage.h"

#include <cmath>
#include <numbers>

#include "content/ResourceController.h"
#include "engine/render/BasicProperties.h"
#include "engine/resource/AtlasTextureResource.h"
#include "engine/scene/AnimationController.h"
#include "engine/scene/AnimationUtils.h"
#include "engine/scene/Group.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {

const ViewType<UIImage> image{"image"};

// Defaults for pictures from an atlas or a given texture, and for separately loaded files. A layer
// set by the atlas replaces the first, and one set by the layout replaces both.
constexpr uint32_t AtlasLayer = 60, LooseLayer = 80;

void blendStraight(Sprite2D& quad) {
    quad.material()->setProperty(BasicProperties::BLENDING, static_cast<double>(GpuBlending::Alpha));
}

}  // namespace

// --- Quad ---

Ref<AtlasTextureResource> UIImage::getAtlasTextureResource(const std::string& frame) const {
    // Views that aren't sprites hold no atlases and are skipped. The first match wins, so a frame
    // name that occurs in several atlases depends on where the image is in the tree.
    for (const UIView* view = this; view; view = view->parent()) {
        const auto* sprite = dynamic_cast<const UISprite*>(view);
        if (!sprite) continue;
        for (const auto& atlas : sprite->atlasTextureResourceVector) {
            if (atlas->hasFrame(frame)) return atlas;
        }
    }
    return uiWindow().getPublicAtlasTextureResource(frame);
}

void UIImage::createSprite2D(std::string_view cut, double cutX, double cutY,
                             const Ref<TextureResource>& texture, bool noFixd) {
    // A given texture takes precedence over the filename, so the atlases aren't searched then.
    const auto atlas = texture ? nullptr : getAtlasTextureResource(filename);
    uint32_t layer = AtlasLayer;
    Ref<Sprite2D> quad;
    glm::dvec2 zoom = screenAdaptRatio();
    if (texture) {
        quad = Sprite2D::createFromTextureResource(texture, x(), y(), useVisibility);
        quad->material()->setProperty(BasicProperties::DIFFUSE_FORMAT, 0);
        blendStraight(*quad);
    } else if (atlas) {
        if (atlas->layer != AtlasTextureResource::NO_LAYER) layer = atlas->layer;
        quad = Sprite2D::createFromAtlasTextureResource(*atlas, filename, x(), y(), useVisibility, cut, cutX,
                                                        cutY, noFixd);
        quad->material()->setProperty(BasicProperties::DIFFUSE_FORMAT, atlas->format);
        // Premultiplied atlases keep the blending that the quad was created with.
        if (!atlas->premultipliedAlpha()) blendStraight(*quad);
        if (_showtime) AtlasTextureResource::createShowTime(*quad, _showtime);
        if (!atlas->userData.empty()) zoom *= uiWindow().getFixedZoomFactor(atlas->userData);
    } else {
        layer = LooseLayer;
        quad =
            make<Sprite2D>(x(), y(), std::max(width(), 1.0), std::max(height(), 1.0), nullptr, useVisibility);
        quad->name = filename;
        zoom = {0, 0};  // the quad gets the view's size, not that of the picture
        ResourceController::instance()->getUIImageTexture(filename, quad.get());
    }
    // A quad with useVisibility is drawn one layer higher than its neighbours: 61 instead of 60,
    // or 6 if the layout says 5.
    quad->setLayer((_imageLayer ? _imageLayer : layer) + (useVisibility ? 1 : 0));
    mirror(*quad);
    quad->setRotate(rotateRadians);
    // A size that the view already has wins. With a zoom of 1.5, a quad 100 wide becomes 150 in a
    // view without a width, but 80 in a view 80 wide. As setSprite2D() stores the result in the
    // view, a second createSprite2D() keeps the size of the first picture.
    quad->setWidth(width() ? width() : quad->width() * zoom.x);
    quad->setHeight(height() ? height() : quad->height() * zoom.y);
    setSprite2D(quad);
    // Tiling comes last because it needs both the stored quad and the final size of the view.
    if (atlas && _tiled) tile(*atlas);
}

void UIImage::setSprite2D(const Ref<Sprite2D>& sprite) {
    // The old quad must leave its group first, or it would stay in the scene beside the new one.
    // Passing null therefore just removes the picture.
    dropSprite();
    _sprite2D = sprite;
    if (!sprite) return;
    joinGroup();
    setWidth(sprite->width());
    setHeight(sprite->height());
    updatePrimitive();
}

void UIImage::joinGroup() {
    auto* container = dynamic_cast<UIViewContainer*>(parent());
    // Without a container as parent the quad waits outside the scene, and addToParent() calls this
    // again.
    if (container && _sprite2D) container->group3D()->addChild(_sprite2D);
}

void UIImage::dropSprite() {
    if (const auto sprite = std::exchange(_sprite2D, nullptr)) sprite->setParent(nullptr);
}

void UIImage::mirror(Sprite2D& quad) const {
    quad.setFilpU(_filpU);
    quad.setFilpV(_filpV);
}

void UIImage::setFrame(const std::string& frame) {
    filename = frame;
    const auto atlas = getAtlasTextureResource(frame);
    // The filename is already changed at this point, so a quad created later shows the new frame.
    // An existing quad keeps its picture if no atlas has the frame.
    if (!_sprite2D || !atlas) return;
    Sprite2D::setAtlasFrame(*_sprite2D, *atlas, frame);
    _sprite2D->setDiffuseMap(atlas->textureResource());
    mirror(*_sprite2D);
    setNeedUpdatePrimitive(true);
}

void UIImage::tile(const AtlasTextureResource& atlas) {
    if (!_sprite2D) return;
    Sprite2D::setAtlasFrame(*_sprite2D, atlas, filename);  // removes the repetitions that were set before
    mirror(*_sprite2D);
    _sprite2D->material()->setProperty(BasicProperties::DIFFUSE_WRAPPING, 0);
    // The view's size is converted back to layout units, the unit of the frame's size. A view 200
    // units wide with a frame of 50 gets 4 repetitions; one 125 wide gets 2.5, so the last is cut.
    const double across = getAntiAdaptX(width()) / atlas.getFrameWidth(filename),
                 down = getAntiAdaptY(height()) / atlas.getFrameHeight(filename);
    if (across != 1) _sprite2D->setRepeatU(across);
    if (down != 1) _sprite2D->setRepeatV(down);
}

// --- In the tree ---

void UIImage::dispose() {
    dropSprite();
    UIView::dispose();
}

void UIImage::addToParent(UIView* parent) {
    UIView::addToParent(parent);
    joinGroup();
}

void UIImage::removeFromParent(bool needDispose) {
    dropSprite();
    UIView::removeFromParent(needDispose);
}

void UIImage::updatePrimitive() {
    UIView::updatePrimitive();
    if (!_sprite2D) return;
    _sprite2D->setVisible(visible());
    if (canSetAlpha(*_sprite2D)) _sprite2D->setAlpha(computedAlpha());
    Box area = absRect();
    if (saveRatio()) {
        // The smaller scale makes the whole picture fit, and the rest is split evenly. A 100 by 50
        // frame in a 200 by 200 view is scaled by 2 to 200 by 100 and moved down by 50. The width
        // share isn't applied in this case.
        const double scale = std::min(width() / _sprite2D->frameWidth(), height() / _sprite2D->frameHeight());
        area.width = _sprite2D->frameWidth() * scale;
        area.height = _sprite2D->frameHeight() * scale;
        area.x += (width() - area.width) / 2;
        area.y += (height() - area.height) / 2;
    } else {
        // The left edge stays in place, so a view 200 wide with a share of 0.25 shows a bar of 50
        // at its left.
        area.width *= _widthPercent;
    }
    _sprite2D->setX(area.x);
    _sprite2D->setY(area.y);
    _sprite2D->setWidth(area.width);
    _sprite2D->setHeight(area.height);
}

void UIImage::rotateBy(double radians, double pivotX, double pivotY) {
    const double dx = absCenterX() - pivotX, dy = absCenterY() - pivotY;
    const double cosine = std::cos(radians), sine = std::sin(radians);
    // Turned by a quarter, a centre 10 to the right of the pivot lands at the pivot's x and at a y
    // that is 10 less. The centre moves on from where it is now, whereas the quad's angle below is
    // set and not added to.
    setAbsCenterPos({pivotX + dx * cosine + dy * sine, pivotY + dy * cosine - dx * sine});
    if (!_sprite2D) return;
    _sprite2D->setRotate(radians);
    updatePrimitive();
    _sprite2D->setVisible(true);  // visible, because the caller now plays an animation of this quad
}

// --- Flash ---

void UIImage::addHLController() {
    if (!_sprite2D) return;
    // The alpha rises to 1 within 300 ms, falls to 0 by 800 ms and stays there until 1100 ms, when
    // the quad is hidden. The controller belongs to this quad, so a quad created later needs its
    // own.
    _sprite2D->addController(make<AnimationController>(
        std::vector<Ref<AbstractTimeline>>{
            make<ScalarTimeline>("alpha", std::vector{0u, 300u, 600u, 800u, 1100u},
                                 std::vector{0., 1., 0.9, 0., 0.}),
            make<BoolenTimeline>("visible", 1100, std::vector{true, false})},
        false));
}

void UIImage::playHL(const Callback<AnimationController&>& stopped) {
    if (!_sprite2D) return;
    if (stopped) {
        // Callbacks add up on the controllers, so pass one on the first call only, not on each
        // flash.
        for (const auto& flash : _sprite2D->getControllersByType<AnimationController>())
            flash->stopped.add(stopped);
    }
    AnimationUtils::gotoAndPlay(*_sprite2D, 0);
}

// --- Layout document ---

void UIImage::setFromXml(const XmlElement& element) {
    UIView::setFromXml(element);
    const auto text = [&](const char* name) { return std::string(element.attribute(name).value()); };
    const auto number = [&](const char* name) {
        // Text that gives no finite number counts as 0, which the fields below take as not set.
        const double value = toNumber(text(name));
        return std::isfinite(value) ? value : 0;
    };
    filename = text("filename");
    _filpU = text("filpu") == "true";
    _filpV = text("filpv") == "true";
    _tiled = text("tiled") == "true";
    _showtime = toU32(number("showtime"));
    if (_showtime) useVisibility = true;
    rotateRadians = number("rotate") * std::numbers::pi / 180;
    if (const std::string mode = text("mode"); !mode.empty()) info = mode;
    const glm::dvec2 screen = uiWindow().screenResolution();
    const bool isFull = text("fullscreen") == "true";  // the picture also covers the area of a notch
    if (isFull) setLayoutBorder(CENTER_BORDER);
    if (isFull || text("hfullscreen") == "true") setWidth(screen.x);
    if (isFull || text("vfullscreen") == "true") setHeight(screen.y);
    _imageLayer = toU32(number("imagelayer"));
    // This has to be the last step, since the quad is built from the fields and the size set
    // above. An image without a filename gets its quad later, from code.
    if (!filename.empty())
        createSprite2D(text("cut"), number("cutx"), number("cuty"), {}, text("nofixd") == "true");
}

TweenTarget::Number UIImage::number(std::string_view name) {
    if (name != "widthPercent") return UIView::number(name);
    // The setter clamps, so an animation to 0 ends at 0.001. Both functions hold a plain `this`
    // and must not be called after the view is gone.
    return {[this] { return _widthPercent; }, [this](double share) { setWidthPercent(share); }};
}
