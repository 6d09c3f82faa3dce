#pragma once
#include "engine/render/Effect.h"
#include "engine/scene/Group.h"

class Camera;
class RenderingController;

// The root of everything that is drawn in 3D: the world, and the quads of the user interface over it.
class Scene : public Group {
public:
    static constexpr double MIN_DELTA_TIME = 1. / 60, MAX_DELTA_TIME = 0.25;

    explicit Scene(const std::vector<Ref<AbstractSceneNode>>& children = {});
    ~Scene() override;

    // Parameters: the scene, the viewport, the image that receives the frame instead of the screen (or null),
    // and the seconds since the last frame.
    using FrameSignal = Signal<Scene&, Viewport&, Image*, double>;
    FrameSignal enterFrame{"Scene.enterFrame"}, renderingBegin{"Scene.renderingBegin"},
        renderingEnd{"Scene.renderingEnd"}, exitFrame{"Scene.exitFrame"};

    PropertySet properties;  // readable by every shader: "time", "fogColor"
    const BindingSet& bindings() const { return _bindings; }

    void render(Viewport& viewport, Image* destination = nullptr);  // renders one frame

    double boomTime() const;  // remaining seconds of the explosion flash
    void setBoomTime(double seconds);
    // The scene is rendered at reduced resolution into "backBuffer", which is then drawn with this effect.
    // Null for none.
    Ref<Effect> postProcessingEffect() const;
    void setPostProcessingEffect(Ref<Effect> effect);
    const PropertySet& postProcessingProperties() const;

    Camera* activeCamera() const { return _activeCamera.get(); }
    size_t numPasses() const;
    size_t numDrawCalls() const;  // in the last frame
    size_t numTriangles() const { return _numTriangles; }

private:
    friend class Camera;
    BindingSet _bindings;
    std::unique_ptr<RenderingController> _controller;
    Weak<Camera> _activeCamera;
    int64_t _lastRender = 0;
    size_t _numTriangles = 0;
};
