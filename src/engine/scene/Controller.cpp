/*
 * Keeps a controller subscribed to the frames of the first scene found among its targets, and
 * checks again whenever a target is attached, detached or moved.
 */
#include "engine/scene/Controller.h"

#include "engine/scene/Scene.h"

void FrameController::targetAdded(AbstractSceneNode& node) {
    node.added.add(this, &FrameController::moved);
    node.removed.add(this, &FrameController::moved);
    follow();
}

void FrameController::targetRemoved(AbstractSceneNode& node) {
    node.added.remove(this, &FrameController::moved);
    node.removed.remove(this, &FrameController::moved);
    follow();
}

void FrameController::follow() {
    Scene* scene = nullptr;
    for (const auto* target : targets()) {
        if ((scene = target->scene())) break;
    }
    // Without this check, each further node in the same scene would subscribe the controller again
    // and change its place in the call order.
    if (_scene == scene) return;
    if (_scene) _scene->enterFrame.remove(this, &FrameController::sceneEnterFrameHandler);
    _scene = scene;
    if (scene) scene->enterFrame.add(this, &FrameController::sceneEnterFrameHandler);
}
