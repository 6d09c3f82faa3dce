/*
 * Shows a logo in the middle of a white area. The package platform decides which embedded picture
 * is used and whether a version text is added. The constructor creates and scales the picture, and
 * setIcon() then places it and puts the white area behind it.
 */
#include "screens/kit/SplashUI.h"

#include "content/EmbedImageResources.h"
#include "content/XMLResources.h"
#include "data/PlayerCodes.h"
#include "platform/Tools.h"
#include "shell/Configuration.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/text/UIText.h"

namespace {

const char* pictureOf(uint32_t edition) {
    switch (PLATFORM_SDK_TYPE(edition)) {
        case PLATFORM_SDK_TYPE::PF_DEFALUT:
            return "Yarrowin";
        case PLATFORM_SDK_TYPE::PF_KESTIV:
        case PLATFORM_SDK_TYPE::PF_AMBREL:
        case PLATFORM_SDK_TYPE::PF_SORVATH:
        case PLATFORM_SDK_TYPE::PF_FARROWBY:
        case PLATFORM_SDK_TYPE::PF_Dunmarrow:
        case PLATFORM_SDK_TYPE::PF_Wendrel:
            return "Yarrowin_CN_Farrowby";
        case PLATFORM_SDK_TYPE::PF_TRELLAN:
            return "Yarrowin_CN_TRELLAN";
        default:
            return "Yarrowin_CN";
    }
}

// True on phones of a medium size: each pixel of the picture then takes exactly one pixel of the screen.
bool showsPixels(double width, double height) {
    // For platform 0 without a fixed zoom. For example, 854 x 480 qualifies, while 480 x 320 is
    // too small and 960 x 640 too large.
    return Configuration::PACKAGE_PLATFORM() == 0 && !uiWindow().fixedZoomFactor() &&
           Configuration::isMobileDevice() && !(width < 800 && height < 480) && (width < 960 || height < 640);
}

}  // namespace

SplashUI::SplashUI() {
    setName("splash");
    const uint32_t edition = Configuration::PACKAGE_PLATFORM();
    if (auto* tools = Tools::instance())
        tools->nativeLogOut("SplashUI  Configuration.PACKAGE_PLATFORM:" + std::to_string(edition));
    const UIWindow& window = uiWindow();
    _icon = make<ImageNode>(EmbedImageResources::image(pictureOf(edition)));
    if (showsPixels(window.width(), window.height())) {
        // Window units per pixel: 1000 units across 800 pixels give 1.25, so a picture pixel that
        // is 1.25 units wide fills one screen pixel.
        _icon->scaleX = window.windowSize().x / window.width();
        _icon->scaleY = window.windowSize().y / window.height();
    }
    if (edition != 0) addVersion();
    group2D()->add(_icon);
    // Must follow the scaling and the adding of the picture: centring uses its scaled size, and
    // the white area goes in at index 0 to lie beneath it.
    setIcon();
}

void SplashUI::setIcon() {
    const UIWindow& window = uiWindow();
    const glm::dvec2 size = window.windowSize(), screen = window.screenResolution();
    const auto paper = make<Shape>();
    paper->beginFill(0xFFFFFF);
    // With a window 1000 units wide and a screen of 1100, the area runs from -50 to 1050.
    paper->rect((size.x - screen.x) / 2, 0, screen.x, screen.y);  // also covers the area beside a notch
    group2D()->insert(paper, 0);
    _icon->x = (size.x - _icon->width()) / 2;
    _icon->y = (size.y - _icon->height()) / 2;
    initRect({0, 0, size.x, size.y});
}

void SplashUI::addVersion() {
    const auto version = make<UIText>();
    version->setName("version");
    version->setFormat("Verdana", 20, "#000000");
    version->setComposeWidth(200);
    version->setText(
        XMLResources::getXMLByName(LayoutName{"version"}).child("version").attribute("text").value() +
        ("v" + Configuration::clientVersion()) + ",r" + Configuration::resVersion);
    addChild(version);
}
