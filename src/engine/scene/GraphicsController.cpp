/*
 * Fits the viewport and back buffer to the window, both when the window changes and when a context
 * is created, and renders screenshots into an image.
 */
#include "engine/scene/GraphicsController.h"

#include "runtime/Stage.h"

GraphicsController::GraphicsController(Stage& stage, Stage3D& layer)
    : viewport(layer, stage.width(), stage.height()), _stage(stage), _layer(layer) {
    _stage.onResize.add(this, &GraphicsController::fit);
    _layer.onCreated.add(this, &GraphicsController::fit);
    _layer.request();
}

void GraphicsController::fit() {
    // Returning early keeps the last usable size, so listeners of `resized` never get zeros from
    // here.
    if (_stage.width() <= 0 || _stage.height() <= 0) return;  // minimised
    if (_layer.context()) _layer.context()->configureBackBuffer(_stage.width(), _stage.height(), 4);
    viewport.resize(_stage.width(), _stage.height());
}

Image GraphicsController::screenShot() {
    Image picture;
    scene->render(viewport, &picture);
    return picture;
}
