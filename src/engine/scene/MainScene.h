#pragma once
#include "engine/resource/GraphicsController.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Scene.h"

// The scene that the window shows: the 3D world with the user interface over it.
struct MainScene : OnDemand<MainScene> {
    const Ref<Scene> scene = make<Scene>();
    MainScene() { ResourceLibrary::instance()->scene = scene.get(); }

    void render() const { scene->render(*GraphicsController::instance()->viewport()); }  // once a frame
};
