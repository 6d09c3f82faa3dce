#include "Shot.h"
#include "engine/model/QXParser.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/render/BasicShader.h"
#include "engine/render/Geometry.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "runtime/Display.h"
#include "runtime/Runtime.h"
#include "runtime/SystemRuntime.h"

namespace {

constexpr int Moments = 5;

// An effect, seen as the game shows it.
struct Show {
    const char* name;
    float distance;  // of the viewer
    double seconds;  // from its start to the last moment
    vec3 place{0, 0, 0};
    bool tank = false;        // at the origin, for its size
    bool beforeEyes = false;  // moves with the viewer
};
const std::vector<Show> Shows{
    {"demo_kaihuo_02", 10, .6, {0, 1.75f, 4.6f}, true},
    {"demo_mingzhong_01", 8, .6, {1.75f, 1.3f, -.5f}, true},
    {"demo_mingzhong_01", 8, .6, {0, .2f, 0}},
    {"redhitting", 8, .6, {1.75f, 1.3f, -.5f}, true},
    {"demo_huo_01", 11, 2.4, {}, true},
    {"demo_dust_01", 10, 1.5, {0, -2, -2.5f}, true},
    {"speedline", 14, .8, {0, -3, 20}, true, true},
    {"demo_item", 7, 2, {0, 2, 0}},
    {"demo_icon", 7, 2, {0, 2, 0}},
    {"skill_boom", 30, 2.2, {0, .1f, 0}},
    {"skill_boom_prepare", 20, 2, {0, .1f, 0}},
    {"skill_boom_02", 18, 1.2, {}, true},
    {"skill_diquan_01", 16, 2, {0, .1f, 0}, true},
    {"radar_jamming", 20, 1.8, {0, .1f, 0}, true},
    {"radar_jamming_receiver", 7, 2, {0, 2, 0}},
    {"repair_package", 10, 1.8, {}, true},
    {"rookie_target", 12, 2, {0, .1f, 0}},
    {"target_arrow", 8, 2, {0, 1, 0}},
    {"skill_zhandian_blue", 28, 3, {0, .1f, 0}, true},
    {"skill_zhandian_red", 28, 3, {0, .1f, 0}},
    {"skill_zhandian_white", 28, 3, {0, .1f, 0}},
    {"composedpattern/firespeed_light_turret", 9, 2, {0, 2.1f, 0}, true},
    {"composedpattern/firespeed_light_barrel", 9, 2, {0, 1.8f, 3.4f}, true},
    {"composedpattern/firespeed_light_body", 9, 2, {0, 1.2f, 0}, true},
    {"composedpattern/embers", 9, 2, {0, 2.1f, 0}, true},
    {"composedpattern/sparks", 9, 2, {0, 2.1f, 0}, true},
    {"composedpattern/frost", 9, 2, {0, 2.1f, 0}, true},
    {"composedpattern/molten", 9, 2, {0, 2.1f, 0}, true},
    {"demo_kaihuo_04", 10, .6, {0, 1.75f, 4.6f}, true},
    {"demo_baozha_01", 16, 1.6, {}, true},
};

// A bit of ground under the sky of noon, seen from a little above.
class Yard {
public:
    Yard(Window& window, int width, int height) : _stage(window), _viewport(_stage, width, height, 4) {
        rt().stage3D = &_stage;
        ParticleXmlParser::premultipliedAlpha = ParticleCpuXmlParser::premultipliedAlpha = true;
        for (const std::string name : {"effect", "effect_skill", "composedpattern"}) {
            const auto atlas = make<AtlasTextureResource>("assets/effect/" + name + ".json",
                                                          "assets/texture/effect/" + name + ".atf", 0, true);
            ParticleXmlParser::atlasTextureResourceVector.push_back(atlas);
            ParticleCpuXmlParser::atlasTextureResourceVector.push_back(atlas);
        }
        finishLoading();
        addTank();
        _viewport.backgroundColor = 0xB9C4C2FF;
        _scene->addChild(_camera);
        layGround();
    }
    ~Yard() {
        ParticleXmlParser::atlasTextureResourceVector.clear();
        ParticleCpuXmlParser::atlasTextureResourceVector.clear();
        dropSingles();
    }

    // The moments of an effect's life, each as a picture.
    std::vector<Image> film(const Show& show, ParserClass parser) {
        ParserOptions options;
        options.parser = parser;
        const std::string url = std::string("assets/effect/") + show.name + ".eff";
        const auto effect = make<SceneLoader>(options);
        ResourceLibrary::instance()->addItem(url, effect);
        finishLoading();
        ResourceLibrary::instance()->removeItem(url);  // the other parser needs it, too
        const auto node = std::dynamic_pointer_cast<ParticleInstance>(effect->data()->clone());
        _scene->addChild(node);
        const vec3 away = glm::normalize(vec3(.62f, .34f, -.7f)) * show.distance;
        SceneNodeUtils::setLocalToWorld(
            _camera.get(), glm::inverse(glm::lookAtLH(away + vec3(0, 1.2f, 0),
                                                      vec3(0, show.distance * .1f, 0), vec3(0, 1, 0))));
        _tank->setVisible(show.tank);
        node->reset();
        const mat4 origin = show.beforeEyes ? _camera->getLocalToWorldTransform() : mat4(1);
        SceneNodeUtils::setLocalToWorld(node.get(), glm::translate(origin, show.place));
        std::vector<Image> pictures;
        for (int frame = 1; pictures.size() < Moments; ++frame) {
            node->seek(frame / 30.);
            // Close to each other at first, where most happens.
            const double next = double(pictures.size() + 1) / Moments;
            if (frame < int(next * next * show.seconds * 30)) continue;
            Image picture;
            _scene->render(_viewport, &picture);
            pictures.push_back(picture);
        }
        _scene->removeChild(node);
        return pictures;
    }

private:
    void addTank() {
        ParserOptions options;
        options.parser = parserClass<QXParser>;
        options.meshOptions.effect = make<Effect>(make<BasicShader>());
        options.dependencyPathFunction = [](const std::string& name, bool) {
            return name.substr(0, name.rfind('.')) + ".atf";
        };
        _scene->addChild(_tank);
        _tank->load("assets/model/tank/taurus/tank.QXM", options);
        finishLoading();
        SceneNodeUtils::setLocalToWorld(_tank.get(), mat4(1));
    }
    void layGround() {
        const auto ground = make<Material>(make<Effect>(make<BasicShader>()));
        for (int x = -6; x < 6; ++x) {
            for (int z = -3; z < 12; ++z) {
                const auto tile = make<Material>(*ground);
                tile->setProperties(
                    {{"diffuseColor", (x + z) % 2 ? 0x9C8F6BFF : 0x958863FF}, {"triangleCulling", 0}});
                const auto mesh = make<Mesh>(square(), tile);
                _scene->addChild(mesh);
                SceneNodeUtils::setLocalToWorld(
                    mesh.get(), glm::scale(glm::translate(mat4(1), vec3(x * 4, 0, z * 4)), vec3(4)));
            }
        }
    }
    static Ref<Geometry> square() {
        const auto corners =
            VertexStream::fromVector(StreamUsage::STATIC, {&VertexComponent::XYZ},
                                     std::array<float, 12>{0, 0, 1, 1, 0, 1, 1, 0, 0, 0, 0, 0});
        return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{corners})},
                              IndexStream::fromVector(StreamUsage::STATIC, {0, 1, 2, 0, 2, 3}));
    }
    static void finishLoading() {
        while (!ResourceLibrary::instance()->isCompleted()) rt().loop.runFor(1);
        rt().loop.runFor(0);
    }

    SystemRuntime _system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    Stage3D _stage;
    Viewport _viewport;
    const Ref<Scene> _scene = make<Scene>();
    const Ref<Camera> _camera = make<Camera>();
    const Ref<Group> _tank = make<Group>();
};

}  // namespace

// Each effect at five moments of its life: above as the CPU moves it, below as the card does.
SHOT(particles) {
    const int width = shot.width / Moments, height = shot.height / 4;
    Yard yard(shot.window, width, height);
    int row = 0, page = 0;
    for (const Show& show : Shows) {
        if (row == 4) {
            shot.save("particles-" + std::to_string(++page));
            shot.root->clear();
            row = 0;
        }
        for (const ParserClass parser : {parserClass<ParticleCpuXmlParser>, parserClass<ParticleXmlParser>}) {
            int column = 0;
            for (const Image& picture : yard.film(show, parser)) {
                const auto cell = make<ImageNode>();
                cell->image = picture;
                cell->x = column++ * width;
                cell->y = row * height;
                shot.root->add(cell);
            }
            ++row;
        }
    }
}
