#pragma once
#include "engine/resource/Viewport.h"
#include "engine/scene/Scene.h"
#include "shell/Single.h"

class Stage;

// The one 3D picture of the program: the scene, and the viewport that fills the stage with it.
class GraphicsController : public Single<GraphicsController>, public Tracked {
public:
    GraphicsController(Stage& stage, Stage3D& layer);

    Viewport viewport;
    const Ref<Scene> scene = make<Scene>();

    void render() { scene->render(viewport); }  // once a frame
    Image screenShot();                         // of the scene alone

private:
    void fit();

    Stage& _stage;
    Stage3D& _layer;
};
