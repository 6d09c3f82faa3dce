#pragma once
#include "engine/scene/Scene.h"
#include "engine/scene/SpriteBatch.h"

class DrawCall;
class Mesh;
struct PassSettings;

// Renders a scene. Keeps a draw call for each mesh and each pass of its effect, with the shader program that
// fits the properties.
class RenderingController : public Tracked {
public:
    explicit RenderingController(Scene& scene);
    ~RenderingController();

    double boomTime = 0;  // remaining seconds of the explosion flash
    const PropertySet& cameraProperties() const { return _camera; }

    Ref<Effect> postProcessingEffect() const { return _postProcessingEffect; }
    void setPostProcessingEffect(Ref<Effect> effect);
    Scene& postProcessingScene();  // contains a quad that shows the texture "backBuffer"

    size_t numPasses() const;
    size_t numDrawCalls() const { return _numDrawCalls; }
    size_t render(Viewport& viewport, Image* destination);  // returns the number of triangles drawn

private:
    void enterFrame(Scene&, Viewport& viewport, Image*, double dt);
    void descendantAdded(Group&, AbstractSceneNode& node);
    void descendantRemoved(Group&, AbstractSceneNode& node);
    void passesChanged(Effect& effect);

    void build(Mesh& mesh);    // creates its draw calls, one per pass
    void release(Mesh& mesh);  // deletes its draw calls
    void rebuild(const std::vector<Mesh*>& meshes);
    void applyChanges();  // handles properties changed since the last frame
    void refit(DrawCall& call);

    void sort();
    size_t drawPasses(GpuContext& gpu, const RenderTarget& frame);
    void begin(GpuContext& gpu, const PassSettings& pass, const RenderTarget& frame);
    void switchTarget(GpuContext& gpu, const RenderTarget& target);
    const RenderTarget& reducedTarget(const Viewport& viewport);

    Scene& _scene;
    PropertySet _camera;
    std::vector<DrawCall*> _drawCalls;  // in drawing order when `_sorted`
    std::vector<Mesh*> _bare;           // meshes whose effect has no passes yet
    bool _sorted = true;
    uint64_t _lastDrawOrder = 0;
    SpriteBatch _sprites;
    const RenderTarget* _target = nullptr;  // the target that is being drawn into
    size_t _numDrawCalls = 0;

    Ref<Effect> _postProcessingEffect;
    Ref<Scene> _postProcessingScene;
    RenderTarget _reduced;
};
