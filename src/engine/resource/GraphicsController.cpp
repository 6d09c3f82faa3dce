/*
 * Creates the application's viewport, sizes it for the device and records each size it reports.
 */
#include "engine/resource/GraphicsController.h"

#include "engine/resource/ResourceLibrary.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

void GraphicsController::setStage(Stage& stage) {
    constexpr int AntiAliasing = 4;
    _viewport = std::make_unique<Viewport>(*rt().stage3D, 0, 0, AntiAliasing);
    // Connected before the first sizing, so that a size reported during it isn't missed.
    _viewport->resized.add(this, &GraphicsController::viewportResized);
    // The game is in landscape format, but a mobile device may still be held upright.
    if (Configuration::isMobileDevice()) {
        // A stage of 1080 by 1920 gives a viewport of 1920 by 1080.
        _viewport->resize(std::max(stage.width(), stage.height()), std::min(stage.width(), stage.height()));
    } else {
        _viewport->follow(stage);
    }
    ResourceLibrary::instance()->addLostContextListener(_viewport->lostContext);
}

void GraphicsController::viewportResized(Viewport&, int width, int height) {
    _width = width;
    _height = height;
}
