/*
 * Connects a tree of nodes with the controller that draws it, and runs the frame. enterFrame and
 * exitFrame are raised even when the viewport can't be drawn to, so their handlers keep running;
 * the drawing and its two signals are skipped then. The remaining methods forward to the
 * controller.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/resource/Viewport.h"
#include "engine/scene/Camera.h"
#include "engine/scene/RenderingController.h"
#include "shell/FrameClock.h"

Scene::Scene(const std::vector<Ref<AbstractSceneNode>>& children)
    : Group("Scene"), _controller(new RenderingController(*this)) {
    _bindings.add(properties);
    _bindings.add(_controller->cameraProperties());
    // Added last, since the controller learns of meshes through descendantAdded.
    for (const auto& child : children) addChild(child);
}
// The controller is destroyed before the Group base, so the children still exist while it releases
// their draw calls.
Scene::~Scene() = default;

void Scene::render(Viewport& viewport, Image* destination) {
    // Milliseconds: after a pause of 2000, `dt` is 0.25 rather than 2.
    const int64_t now = frameClock();
    const double dt =
        std::clamp((now - std::exchange(_lastRender, now)) / 1000., MIN_DELTA_TIME, MAX_DELTA_TIME);
    enterFrame.execute(*this, viewport, destination, dt);
    if (viewport.ready() && viewport.visible()) {
        renderingBegin.execute(*this, viewport, destination, dt);
        _numTriangles = _controller->render(viewport, destination);
        renderingEnd.execute(*this, viewport, destination, dt);
    }
    exitFrame.execute(*this, viewport, destination, dt);
}

double Scene::boomTime() const { return _controller->boomTime; }
void Scene::setBoomTime(double seconds) { _controller->boomTime = seconds; }
Ref<Effect> Scene::postProcessingEffect() const { return _controller->postProcessingEffect(); }
void Scene::setPostProcessingEffect(Ref<Effect> effect) {
    _controller->setPostProcessingEffect(std::move(effect));
}
const PropertySet& Scene::postProcessingProperties() const {
    return _controller->postProcessingScene().properties;
}
size_t Scene::numPasses() const { return _controller->numPasses(); }
size_t Scene::numDrawCalls() const { return _controller->numDrawCalls(); }
