/*
 * Shows the logo centred on a white sheet that fills the window. The constructor sets the scale of
 * the window's 2D group to 1 and chooses the picture for the edition and zoom. dispose() sets the
 * group's scale for the screens that follow, so it must run before they are shown.
 */
#include "screens/kit/PennarilSplashUI.h"

#include "content/EmbedImageResources.h"
#include "data/PlayerCodes.h"
#include "runtime/base/Error.h"
#include "shell/Configuration.h"
#include "ui/core/UIWindow.h"

namespace {

std::string picture(uint32_t edition, double zoom) {
    // Pictures exist for three sizes, and a zoom in between takes the next smaller one: 1.2 takes
    // the plain picture, 1.75 the "15" and 2.5 the "20". A zoom of 0, which stands for no fixed
    // zoom, also takes the plain one.
    if (zoom > 1.5 && zoom < 2) zoom = 1.5;
    const std::string size = zoom == 1.5 ? "15" : zoom >= 2 ? "20" : "";
    switch (PLATFORM_SDK_TYPE(edition)) {
        case PLATFORM_SDK_TYPE::PF_DEFALUT:
            return "Pennaril" + size;
        case PLATFORM_SDK_TYPE::PF_VOSSIK:
            return "Lumbrake" + size + "_vossik";
        case PLATFORM_SDK_TYPE::PF_FARROWBY:
            return "Lumbrake" + size + "_Farrowby";
        default:
            throw Error("[PennarilSplashUI] edition " + std::to_string(edition) + " has no publisher logo");
    }
}

void scaleWindow(glm::dvec2 scale) {
    NodeGroup& group = *uiWindow().group2D();
    group.scaleX = scale.x;
    group.scaleY = scale.y;
}

glm::dvec2 pixelsAUnit() {
    const UIWindow& window = uiWindow();
    return glm::dvec2(window.width(), window.height()) / window.windowSize();
}

}  // namespace

PennarilSplashUI::PennarilSplashUI() {
    setName("pennarilSplash");
    scaleWindow({1, 1});
    const UIWindow& window = uiWindow();
    const auto zoom = window.fixedZoomFactor();
    _icon = make<ImageNode>(
        EmbedImageResources::image(picture(Configuration::PACKAGE_PLATFORM(), zoom ? zoom->x : 0)));
    // Both axes get the smaller factor, so the logo keeps its proportions.
    if (!zoom && window.width() < 800 && window.height() < 480)
        _icon->scaleX = _icon->scaleY = std::min(pixelsAUnit().x, pixelsAUnit().y);
    group2D()->add(_icon);
    setIcon();
}

void PennarilSplashUI::setIcon() {
    const UIWindow& window = uiWindow();
    const auto paper = make<Shape>();
    paper->beginFill(0xFFFFFF);
    paper->rect(0, 0, window.width(), window.height());
    // The constructor has added the logo already, so the sheet goes to index 0, behind it.
    group2D()->insert(paper, 0);
    _icon->x = (window.width() - _icon->width()) / 2;
    _icon->y = (window.height() - _icon->height()) / 2;
    initRect({0, 0, window.width(), window.height()});
}

void PennarilSplashUI::dispose() {
    // Without a fixed zoom, each axis gets its own factor.
    scaleWindow(uiWindow().fixedZoomFactor().value_or(pixelsAUnit()));
    UIViewContainer2D::dispose();
}
