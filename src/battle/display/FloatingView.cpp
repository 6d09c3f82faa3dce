/*
 * Brings a view into the HUD in two stages: join() remembers the HUD and requests the atlas, and
 * onloadResourcesCompleted() builds and attaches the view. showIcon() may be called before that.
 */
#include "battle/display/FloatingView.h"

#include "battle/GameplayWorld.h"
#include "ui/core/UIWindow.h"

static const std::string Frames = "assets/ui/HUD/head.json";

FloatingView::FloatingView() {
    rectContribute = false;  // otherwise, the HUD would grow to include views outside the screen
    setTouchable(false);
    setVisible(false);
}

void FloatingView::join(const GameplayWorld& world) {
    _hud = world.hud().view();
    if (_hud) loadResources({{"frames", Frames}});
}

void FloatingView::onloadResourcesCompleted() {
    // The reference is weak, so the HUD may have gone while the atlas was loading.
    if (!_hud) return;
    addAtlasTextureRes(Frames, "assets/ui/HUD/head.png", 0, 60);
    const bool shown = visible();
    build();
    setVisible(shown);
    addToParent(_hud.get());
}

void FloatingView::showIcon(glm::dvec2 pixel, double scale) {
    setVisible(true);
    // Before the view is attached, just its visibility is recorded; a later call sets scale and
    // position.
    if (!parent()) return;
    if (std::abs(scale - scaleX()) > 0.01) {
        setScaleX(scale);
        setScaleY(scale);
    }
    pixel.x -= uiWindow().x();
    if (glm::distance(pixel, centerPos()) > 0.01) setCenterPos(pixel);
}
