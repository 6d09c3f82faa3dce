#include "ui/core/UIWindow.h"

#include "engine/resource/AtlasTextureResource.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Numbers.h"
#include "runtime/display/Stage.h"
#include "runtime/system/DeviceTools.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/InputController.h"

Juggler& juggler() { return uiWindow().juggler(); }

UIWindow::UIWindow() : _juggler(std::make_unique<Juggler>()) { setName("window"); }
UIWindow::~UIWindow() = default;

void UIWindow::dispose() {
    UISprite::dispose();
    drop();
}

// --- Size of a unit ---

void UIWindow::setResolution(Viewport& viewport, std::optional<glm::dvec2> forced) {
    if (!forced && Configuration::isMobileDevice()) forced = glm::dvec2(viewport.width(), viewport.height());
    if (!forced || !setupResolution(*forced)) {
        _windowSize = _screenResolution = {1024, 640};
        _fixedZoomFactor.reset();
        _size = MIDDEL;
        _isWideScreen = _isHighScreen = false;
    }
    Sprite2D::windowSize = _windowSize;
    initRect({0, 0, _windowSize.x, _windowSize.y});
    resizedHandler(viewport, viewport.width(), viewport.height());
    viewport.resized.add(this, &UIWindow::resizedHandler);
}

static double shapeOf(glm::dvec2 screen) { return screen.x / screen.y; }

// Finds the row of DEVICE_RESOLUTION_DICT for a screen. A new phone's screen may match no row; then the row
// with the nearest aspect ratio is used.
bool UIWindow::setupResolution(glm::dvec2 screen) {
    constexpr glm::dvec2 Least{960, 640};  // pixels
    constexpr double LayoutWidth = 1024;   // the width that every page needs, in layout units
    const UIResolutionAtlas* nearest = nullptr;
    const auto distance = [&](const UIResolutionAtlas& atlas) {
        return std::abs(shapeOf(atlas.maxResolution) - shapeOf(screen));
    };
    for (const UIResolutionAtlas& atlas : DEVICE_RESOLUTION_DICT) {
        const bool isIOS = atlas.size.starts_with("IP");
        if (isIOS && !Configuration::isIOSDevice()) continue;
        if (atlas.holds(screen)) return fitUIResolutionAtlas(atlas, screen), true;
        // For an iOS device, skips the rows of Android devices, because these have no notch size.
        if (isIOS != Configuration::isIOSDevice()) continue;
        if (!nearest || distance(atlas) < distance(*nearest)) nearest = &atlas;
    }
    const bool isUpright = screen.x < screen.y;  // a phone that is not rotated yet
    if (isUpright || screen.x < Least.x || screen.y < Least.y) return false;
    UIResolutionAtlas atlas = *nearest;
    const double scale = screen.y / std::clamp(screen.y, atlas.minResolution.y, atlas.maxResolution.y);
    atlas.fixedZoomFactor = glm::dvec2(std::min(scale * atlas.fixedZoomFactor.y, screen.x / LayoutWidth));
    atlas.safeArea *= scale;
    fitUIResolutionAtlas(atlas, screen);
    return true;
}

void UIWindow::fitUIResolutionAtlas(const UIResolutionAtlas& atlas, glm::dvec2 screen) {
    const glm::dvec2 zoom = atlas.fixedZoomFactor;
    _screenResolution = screen / zoom;
    double cut = atlas.safeArea;
    if (cut > 0) IPHONEX_SAFE_AREA = static_cast<uint32_t>(cut / zoom.x);
    if (Configuration::isAndroidDevice()) {
        const std::string sizes = rt().extensions.ask<DeviceTools>(&DeviceTools::GetNotchSize);
        const double notch = toNumber(sizes.substr(0, sizes.find(',')));
        _isNotch = notch > 0;
        if (_isNotch) cut = notch;
    }
    if (cut > 0) setX(cut / zoom.x);
    screen.x -= 2 * cut;
    _fixedZoomFactor = zoom;
    _size = atlas.size;
    _windowSize = screen / zoom;
    _isWideScreen = _windowSize.x > atlas.normalWidth;
    _isHighScreen = _windowSize.y > atlas.normalHeight;
}

void UIWindow::resizedHandler(Viewport&, int width, int height) {
    if (width <= 0 || height <= 0) return;  // the window is minimised
    const glm::dvec2 zoom = _fixedZoomFactor.value_or(glm::dvec2(width, height) / _windowSize);
    screenAdapt(zoom.x, zoom.y);
}

void UIWindow::screenAdapt(double zoomX, double zoomY) {
    UISprite::screenAdapt(zoomX, zoomY);
    group2D()->scaleX = zoomX;
    group2D()->scaleY = zoomY;
}

void UIWindow::resized(double width, double height) {
    setPosition({0, 0});
    _windowSize = {width, height};
    setWidth(width);
    setHeight(height);
    UISprite::resized(width, height);
}

uint32_t UIWindow::getScreenSize() const {
    const Stage& stage = *rt().stage;
    const double inches = std::hypot(stage.width(), stage.height()) / stage.dpi();
    return inches <= 4 ? SMALL_SCREEN : inches < 7 ? MIDDLE_SCREEN : BIG_SCREEN;
}

glm::dvec2 UIWindow::getFixedZoomFactor(std::string_view size) const {
    return resolutionAtlas(size)->fixedZoomFactor;
}

// --- Pictures ---

std::string UIWindow::getResourcePath(const std::string& path) const {
    const auto at = path.rfind('@');
    if (at == path.npos || path.compare(at + 1, 1, ".") != 0) return path;
    return path.substr(0, at + 1).append(resourceSize()).append(path, at + 1);
}

Ref<AtlasTextureResource> UIWindow::getPublicAtlasTextureResource(const std::string& frame) const {
    for (const auto& atlas : atlasTextureResourceVector) {
        if (atlas->hasFrame(frame)) return atlas;
    }
    return nullptr;
}

// --- Each frame ---

void UIWindow::updateState() {
    for (const auto& child : children()) {
        auto* view = dynamic_cast<UIViewContainer2D*>(child.get());
        if (view && !view->keepsTouchable) view->setTouchable(view->isEffectiveLayer());
    }
    updatePrimitive();
    InputController::instance()->touches().guard().screenChanged();
}

void UIWindow::update(double dt) {
    views().freeRemovedViews();
    _juggler->advanceTime(dt);
    // Refreshes before the views are updated, so that no new text is shown on an old background for a frame.
    // Four times a second, because elite time makes some countdowns run faster than real time: if refreshed
    // every second, they would skip values.
    constexpr double RefreshSecs = 0.25;
    if ((_sinceRefresh += dt) >= RefreshSecs || _refreshDue) {
        _refreshDue = false;
        _sinceRefresh = 0;
        refreshTree();
    }
    UISprite::update(dt);
}

void UIWindow::placeGroups() {
    UISprite::placeGroups();
    group2D()->x = x();
    group2D()->y = y();
}
