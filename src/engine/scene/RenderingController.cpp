/*
 * Follows one scene through its signals and turns its meshes into GPU commands. Meshes that join
 * get draw calls, which they own and which are also listed here for sorting; sprites go to a batch
 * instead. In each frame, enterFrame() updates the shared properties, then render() first lets
 * applyChanges() bring the draw calls up to date and then has drawPasses() sort and issue them,
 * with the sprites in between. With a post-processing effect, the picture goes into a texture that
 * a second, inner scene draws.
 */
#include "engine/scene/RenderingController.h"

#include <algorithm>
#include <bit>
#include <tuple>

#include "engine/render/Geometry.h"
#include "engine/render/SceneConstants.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/TextureResource.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneProperties.h"
#include "engine/scene/Sprite2D.h"
#include "shell/FrameClock.h"

// Smaller keys are drawn first, so priority pulls a pass forward, even across layers: layer 10
// with priority 3 gives 7 and comes before layer 8 with priority 0.
static double key(const PassSettings& settings) { return settings.layer - settings.priority; }

RenderingController::RenderingController(Scene& scene) : _scene(scene) {
    // Nodes already in the scene are not visited, so the controller must exist before the first
    // child is added.
    scene.enterFrame.add(this, &RenderingController::enterFrame);
    scene.descendantAdded.add(this, &RenderingController::descendantAdded);
    scene.descendantRemoved.add(this, &RenderingController::descendantRemoved);
}

// Meshes can outlive the controller, so their draw calls are deleted here. Each round removes at
// least the last entry, which ends the loop.
RenderingController::~RenderingController() {
    while (!_drawCalls.empty()) release(_drawCalls.back()->mesh);
}

void RenderingController::enterFrame(Scene&, Viewport& viewport, Image*, double dt) {
    static const Name time = "time", flash = "boomTime";
    PropertySet& properties = _scene.properties;
    properties.setProperty(time, frameClock());
    // With 0.4 seconds left and frames of 0.25, the first frame shows 0.4 and leaves 0.15. The
    // second uses that up, so its value is replaced by 0 at once and the flash ends.
    if (boomTime > 0) {
        properties.setProperty(flash, boomTime);
        boomTime -= dt;
        if (boomTime <= 0) properties.setProperty(flash, 0);
    }

    const double width = viewport.width(), height = viewport.height();
    if (properties.getProperty(SceneProperties::VIEWPORT_WIDTH).number() == width &&
        properties.getProperty(SceneProperties::VIEWPORT_HEIGHT).number() == height)
        return;
    // Maps pixels, counted from the top left corner, to clip space. At 800 x 600, (0, 0) becomes
    // (-1, 1), (400, 300) becomes (0, 0) and (800, 600) becomes (1, -1).
    mat4 pixels(1);
    pixels[0][0] = static_cast<float>(2 / width);
    pixels[1][1] = static_cast<float>(-2 / height);
    pixels[3] = {-1, 1, 0, 1};
    properties.setProperties({{SceneProperties::VIEWPORT_WIDTH, width},
                              {SceneProperties::VIEWPORT_HEIGHT, height},
                              {SceneProperties::VIEWPORT2D_MATRIX, pixels}});
    // Includes inactive cameras, since one may become active later without another change of size.
    for (const auto& camera : _scene.getDescendantsByType<Camera>()) camera->updateProjection();
}

template <class Act>
static void forMeshes(AbstractSceneNode& node, const Act& act) {
    // getDescendantsByType() looks only below a group, so the node itself is tested separately.
    if (auto* mesh = dynamic_cast<Mesh*>(&node)) act(*mesh);
    if (auto* group = dynamic_cast<Group*>(&node)) {
        for (const auto& mesh : group->getDescendantsByType<Mesh>()) act(*mesh);
    }
}

void RenderingController::descendantAdded(Group&, AbstractSceneNode& node) {
    forMeshes(node, [this](Mesh& mesh) {
        if (auto* sprite = dynamic_cast<Sprite2D*>(&mesh)) {
            _sprites.add(*sprite);
        } else {
            build(mesh);
        }
    });
}

void RenderingController::descendantRemoved(Group&, AbstractSceneNode& node) {
    forMeshes(node, [this](Mesh& mesh) {
        if (auto* sprite = dynamic_cast<Sprite2D*>(&mesh)) {
            _sprites.remove(*sprite);
        } else {
            release(mesh);
        }
    });
}

void RenderingController::build(Mesh& mesh) {
    const auto effect = mesh.material()->effect();
    if (!effect || !effect->numPasses()) {
        // applyChanges() looks at these meshes in each frame and builds them once their effect has
        // passes.
        _bare.push_back(&mesh);
        return;
    }
    // One callback per effect is enough, as passesChanged() finds all meshes that use it.
    if (!effect->passesChanged.hasCallback(this, &RenderingController::passesChanged)) {
        effect->passesChanged.add(this, &RenderingController::passesChanged);
    }
    for (size_t i = 0; i < effect->numPasses(); ++i) {
        const PassInstance& pass = effect->getPass(i)->fork(mesh.bindings(), _scene.bindings());
        DrawCall& call = *mesh._drawCalls.emplace_back(std::make_unique<DrawCall>(mesh, effect));
        call.drawOrder = ++_lastDrawOrder;
        // The mesh holds the draw call by unique_ptr, so this pointer stays valid when either list
        // grows.
        _drawCalls.push_back(&call);
        _sorted = false;
        // Throws if the geometry lacks a component. The draw call stays, and works once the geometry has it.
        call.configure(pass);
    }
}

void RenderingController::release(Mesh& mesh) {
    std::erase(_bare, &mesh);
    if (mesh._drawCalls.empty()) return;
    // Must come before the draw calls are destroyed below, because the test reads them. Erasing
    // keeps the order, so `_sorted` still holds.
    std::erase_if(_drawCalls, [&mesh](const DrawCall* call) { return &call->mesh == &mesh; });
    mesh._drawCalls.clear();
}

void RenderingController::passesChanged(Effect& effect) {
    // A copy sorted by age, so that the rebuilt meshes keep their relative order and `_drawCalls`
    // stays in drawing order. Only neighbouring repeats are dropped; a mesh listed twice is simply
    // built again, after a release.
    std::vector<DrawCall*> calls = _drawCalls;
    std::sort(calls.begin(), calls.end(), [](auto* a, auto* b) { return a->drawOrder < b->drawOrder; });
    std::vector<Mesh*> meshes;
    for (const DrawCall* call : calls) {
        if (call->effect.get() == &effect && &call->mesh != (meshes.empty() ? nullptr : meshes.back()))
            meshes.push_back(&call->mesh);
    }
    rebuild(meshes);
}

// Releases all meshes first, since their old passes may no longer exist. If build() then fails for a mesh,
// the remaining ones wait in `_bare` until the next frame.
void RenderingController::rebuild(const std::vector<Mesh*>& meshes) {
    for (Mesh* mesh : meshes) {
        release(*mesh);
        _bare.push_back(mesh);
    }
    for (Mesh* mesh : meshes) {
        // Takes the mesh off `_bare` again just before its turn.
        release(*mesh);
        build(*mesh);
    }
}

void RenderingController::applyChanges() {
    // Collected first, because rebuild() edits both lists that are walked here.
    std::vector<Mesh*> others;  // meshes that need new draw calls
    for (Mesh* mesh : _bare) {
        if (const auto effect = mesh->material()->effect(); effect && effect->numPasses())
            others.push_back(mesh);
    }
    const ShaderProgram* program = nullptr;
    bool fits = true;
    for (DrawCall* call : _drawCalls) {
        if (!call->mesh.computedVisibility()) continue;
        // Calls with the same program tend to be neighbours after sorting, so the scene's
        // conditions are checked once per run of them. With the setting off, `fits` stays true and
        // only the draw call's own changes count.
        if (engineSettings().enableChangeEffect && &call->pass().program != program) {
            program = &call->pass().program;
            fits = program->conditions.matches(PropertyConditions::OfScene, _scene.bindings());
        }
        if (fits && !call->hasChanges()) continue;
        // The same effect needs at most another variant of the pass. A different one means that
        // the mesh has a new material, and all its draw calls are replaced.
        if (call->mesh.material()->effect() == call->effect) {
            refit(*call);
        } else if (others.empty() || others.back() != &call->mesh) {
            others.push_back(&call->mesh);
        }
    }
    rebuild(others);
}

// Adapts a draw call to changed properties. While `enableChangeEffect` is false, it keeps its shader program,
// and only settings such as blending and layer change.
void RenderingController::refit(DrawCall& call) {
    const PassInstance& old = call.pass();
    const PassInstance& pass = old.shader.fork(call.mesh.bindings(), _scene.bindings(),
                                               engineSettings().enableChangeEffect ? nullptr : &old.program);
    // Variants are compared by address: the same object means there is nothing to configure or
    // sort again.
    if (&pass == &old) return;
    call.configure(pass);
    call.drawOrder = ++_lastDrawOrder;
    _sorted = false;
}

size_t RenderingController::render(Viewport& viewport, Image* destination) {
    GpuContext& gpu = viewport.context3D();
    applyChanges();
    // If the camera has left this scene, the values it published last stay in use.
    if (const auto* camera = _scene.activeCamera(); camera && camera->scene() == &_scene)
        camera->publish(_camera);

    const RenderTarget screen{viewport.width(), viewport.height(), nullptr, viewport.backgroundColor};
    // If there is no GPU memory for the reduced picture, the scene is drawn without the post-processing
    // effect.
    const bool reduces = _postProcessingEffect && reducedTarget(viewport).texture->getTexture(gpu)->target;
    const RenderTarget& frame = reduces ? _reduced : screen;
    // May still point to the local `screen` of the previous frame, so it is reset before
    // switchTarget() reads it. This also makes the first switch of the frame clear its target.
    _target = nullptr;
    const size_t triangles = drawPasses(gpu, frame);
    // If nothing was drawn, the frame may not have been selected yet, and so not cleared.
    if (!triangles) switchTarget(gpu, frame);

    if (reduces) {
        // The inner scene has its own controller, which presents the picture or reads it back.
        postProcessingScene().render(viewport, destination);
    } else if (destination) {
        *destination = gpu.readBack();
    } else {
        gpu.present();
    }
    return triangles;
}

size_t RenderingController::drawPasses(GpuContext& gpu, const RenderTarget& frame) {
    sort();
    SceneConstants::send(gpu, _scene.bindings());
    const auto& runs = _sprites.prepare(gpu);

    size_t triangles = 0;
    _numDrawCalls = 0;
    const auto count = [&](int drawn) {
        triangles += drawn;
        _numDrawCalls += drawn > 0;
    };
    auto run = runs.begin();
    // Draws the waiting runs whose key lies below the limit. With passes at 3, 5 and 8, a run at 5
    // comes after the pass at 5 and before the one at 8.
    const auto drawSprites = [&](double below) {
        for (; run != runs.end() && run->key < below; ++run) {
            switchTarget(gpu, frame);
            count(_sprites.draw(gpu, *run));
        }
    };
    const PassInstance* begun = nullptr;
    for (DrawCall* call : _drawCalls) {
        const PassInstance& pass = call->pass();
        if (!call->mesh.computedVisibility() || !pass.settings.enabled || !pass.shader.enabled) continue;
        // Sprites are inserted only where the pass changes, because begin() then restores the GPU
        // state for the meshes. Hidden meshes were skipped above, so a pass without visible ones
        // doesn't switch the target.
        if (std::exchange(begun, &pass) != &pass) {
            drawSprites(key(pass.settings));
            begin(gpu, pass.settings, frame);
        }
        count(call->apply(gpu, _scene.bindings()));
    }
    // The rest lies above the last pass, or there was no pass at all.
    drawSprites(std::numeric_limits<double>::infinity());
    return triangles;
}

void RenderingController::sort() {
    if (!std::exchange(_sorted, true)) {
        const auto place = [](const DrawCall* call) {
            const PassInstance& pass = call->pass();
            return std::tuple(key(pass.settings), pass.number, call->drawOrder);
        };
        std::sort(_drawCalls.begin(), _drawCalls.end(),
                  [&](auto* a, auto* b) { return place(a) < place(b); });
    }
    // Depth depends on the camera, so this part runs in every frame, even if `_sorted` was true.
    // It reorders calls only within one pass and is skipped while there is no matrix.
    const auto* camera = _scene.bindings().getProperty("worldToScreen").get<mat4>();
    for (auto first = _drawCalls.begin(); camera && first != _drawCalls.end();) {
        const PassInstance& pass = (*first)->pass();
        const auto last =
            std::find_if(first, _drawCalls.end(), [&](auto* call) { return &call->pass() != &pass; });
        if (pass.settings.depthSort) {
            // Greatest depth first, as blending needs; equal depths keep their order.
            std::stable_sort(first, last,
                             [&](auto* a, auto* b) { return a->depth(*camera) > b->depth(*camera); });
        }
        first = last;
    }
}

void RenderingController::begin(GpuContext& gpu, const PassSettings& pass, const RenderTarget& frame) {
    switchTarget(gpu, pass.target ? *pass.target : frame);
    gpu.setDepthTest(pass.depth.write, pass.depth.compare);
    gpu.setBlending(pass.blending);
    gpu.setCulling(pass.culling);
    gpu.setStencil(pass.stencil);
}

void RenderingController::switchTarget(GpuContext& gpu, const RenderTarget& target) {
    // Compares textures, not addresses, so two descriptions of the same target count as one. Each
    // real switch clears the new target, so passes that share a target must be adjacent in drawing
    // order, or the later ones wipe out the earlier ones.
    if (_target && _target->texture == target.texture) return;
    _target = &target;
    // If there is no GPU memory for the texture, the pass is drawn to the screen. This isn't visible, since
    // the screen is cleared for the next target.
    const auto texture = target.texture ? target.texture->getTexture(gpu) : nullptr;
    gpu.setRenderToTexture(texture && texture->target ? texture : nullptr, true, target.samples);
    gpu.clear({.color = gpuColor(target.backgroundColor)});
}

const RenderTarget& RenderingController::reducedTarget(const Viewport& viewport) {
    // Rounds down to powers of two: 1280 x 720 becomes 1024 x 512. Resizing the window to 1100 x
    // 600 then keeps the same texture.
    const int width = std::bit_floor(unsigned(viewport.width())),
              height = std::bit_floor(unsigned(viewport.height()));
    _reduced.backgroundColor = viewport.backgroundColor;
    if (_reduced.width == width && _reduced.height == height) return _reduced;
    _reduced = {width, height, make<TextureResource>(width, height), viewport.backgroundColor};
    postProcessingScene().properties.setProperty("backBuffer", _reduced.texture);
    return _reduced;
}

void RenderingController::setPostProcessingEffect(Ref<Effect> effect) {
    _postProcessingEffect = std::move(effect);
    // Null just turns the effect off; the inner scene and the texture are kept for the next one.
    if (!_postProcessingEffect) return;
    const auto quad = std::static_pointer_cast<Mesh>(postProcessingScene().getChildAt(0));
    quad->material()->setEffect(_postProcessingEffect);
}

Scene& RenderingController::postProcessingScene() {
    // Created on demand, because every Scene creates a controller: doing this in the constructor
    // would never end.
    if (!_postProcessingScene) {
        // Position and texture coordinates of the top left, top right, bottom right and bottom
        // left corners.
        constexpr std::array Corners{-.5f, .5f,  0.f, 0.f, 0.f, .5f,  .5f,  0.f, 1.f, 0.f,
                                     .5f,  -.5f, 0.f, 1.f, 1.f, -.5f, -.5f, 0.f, 0.f, 1.f};
        const auto vertices = VertexStream::fromVector(
            StreamUsage::STATIC, {&VertexComponent::XYZ, &VertexComponent::UV}, Corners);
        const auto quad = make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                                         IndexStream::fromVector(StreamUsage::STATIC, {0, 2, 1, 0, 3, 2}));
        _postProcessingScene = make<Scene>();
        // The empty material draws nothing until setPostProcessingEffect() gives it an effect.
        _postProcessingScene->addChild(make<Mesh>(quad, make<Material>()));
    }
    return *_postProcessingScene;
}

size_t RenderingController::numPasses() const {
    size_t passes = _postProcessingEffect ? _postProcessingEffect->numPasses() : 0;
    const PassInstance* last = nullptr;
    for (const DrawCall* call : _drawCalls) {
        const PassInstance* const pass = &call->pass();
        // Counts changes between neighbours: A A B gives 2. This relies on drawing order, so the
        // number can be too high between a change and the next sort. Hidden meshes count too.
        passes += std::exchange(last, pass) != pass;
    }
    return passes;
}
