/*
 * Films each effect in the table twice, once per particle parser, and lays the moments out as rows
 * of a page. Yard keeps one scene and viewport for all films: film() empties the scene, builds the
 * ground and perhaps a tank again, sets the camera, loads the effect and seeks through it frame by
 * frame. The atlases are registered in the constructor, before any effect is loaded. A page holds
 * four rows and is saved when the next effect needs room.
 */
#include "Showcase.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/render/BasicShader.h"
#include "engine/render/Geometry.h"
#include "engine/render/RimShader.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/SceneLoader.h"
#include "runtime/display/Display.h"
#include "runtime/system/Runtime.h"

namespace {

constexpr int Moments = 5;

// An effect, and where and how long to show it.
struct ShownEffect {
    const char* name;
    float distance;  // distance of the camera
    double seconds;  // from the start to the last picture
    vec3 place{0, 0, 0};
    bool tank = false;        // shows a tank at the origin, for scale
    bool beforeEyes = false;  // the effect moves with the camera
};
// A name may come twice, with other places, because film() loads the file anew each time.
const std::vector<ShownEffect> ShownEffects{
    {"demo_kaihuo_02", 10, .6, {0, 1.75f, 4.6f}, true},
    {"demo_mingzhong_01", 8, .6, {1.75f, 1.75f, -.5f}, true},
    {"demo_mingzhong_01", 8, .6, {0, .2f, 0}},
    {"redhitting", 8, .6, {1.75f, 1.75f, -.5f}, true},
    {"demo_huo_01", 11, 2.4, {}, true},
    {"wreck", 26, 4, {}, true},
    {"demo_dust_01", 10, 1.5, {0, -2, -2.5f}, true},
    {"speedline", 14, .8, {0, -3, 20}, true, true},
    {"demo_item", 9, 2, {0, 3, 0}},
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

// A piece of ground under the midday sky, seen from slightly above.
class Yard : Showcase {
public:
    Yard(Window& window, int width, int height) : Showcase(window, width, height) {
        viewport.backgroundColor = 0xB9C4C2FF;
        ParticleSettings::instance()->premultipliedAlpha = true;
        // Both lists share the same atlases, as each effect is shown with the CPU and the GPU
        // parser.
        for (const std::string name : {"effect", "effect_skill", "composedpattern"}) {
            const auto atlas = make<AtlasTextureResource>("assets/effect/" + name + ".json",
                                                          "assets/texture/effect/" + name + ".atf", 0, true);
            ParticleSettings::instance()->gpuAtlases.push_back(atlas);
            ParticleSettings::instance()->cpuAtlases.push_back(atlas);
        }
        finishLoading();
    }

    // Returns pictures of several moments of an effect.
    std::vector<Image> film(const ShownEffect& shown, ParserClass parser) {
        clear();
        layGround();
        if (shown.tank) addTank("taurus", _paint, battle);
        // The direction is normalised, so distance alone sets how far the eye is. At distance 10
        // it stands near (6.2, 4.6, -7.0) and looks at height 1.
        const vec3 eye = glm::normalize(vec3(.62f, .34f, -.7f)) * shown.distance + vec3(0, 1.2f, 0);
        const auto look = [&] { return picture(eye, {0, shown.distance * .1f, 0}, 45); };
        look();  // sets the camera, towards which the effect's quads will turn

        const auto effect = load(std::string("assets/effect/") + shown.name + ".eff", parser);
        scene->addChild(effect);
        effect->reset();
        // Needs the camera that look() has just set: an effect that moves with the camera takes
        // its place as an offset in the camera's axes instead of the world's.
        const mat4 origin = shown.beforeEyes ? scene->activeCamera()->getLocalToWorldTransform() : mat4(1);
        SceneNodeUtils::setLocalToWorld(effect.get(), glm::translate(origin, shown.place));
        std::vector<Image> pictures;
        for (int frame = 1; pictures.size() < Moments; ++frame) {
            effect->seek(frame / 30.);
            // The first moments are close to each other, since most happens then.
            const double next = double(pictures.size() + 1) / Moments;
            // The share of the time is squared: for 2 seconds, the five pictures fall on frames 2,
            // 9, 21, 38 and 60. With .6 seconds the first limit rounds down to 0, so frame 1 is
            // taken.
            if (frame >= int(next * next * shown.seconds * 30)) pictures.push_back(look());
        }
        return pictures;
    }

private:
    static Ref<ParticleInstance> load(const std::string& url, ParserClass parser) {
        ParserOptions options;
        options.parser = parser;
        const auto loader = make<SceneLoader>(options);
        ResourceLibrary::instance()->addItem(url, loader);
        finishLoading();
        // Removes the effect from the cache, so that the other parser can load the same file.
        ResourceLibrary::instance()->removeItem(url);
        // The data is read only once finishLoading() has returned. The cast gives null if the file
        // holds something other than a particle instance.
        return std::dynamic_pointer_cast<ParticleInstance>(loader->data()->clone());
    }
    void layGround() {
        const auto corners =
            VertexStream::fromVector(StreamUsage::STATIC, {&VertexComponent::XYZ},
                                     std::array<float, 12>{0, 0, 4, 4, 0, 4, 4, 0, 0, 0, 0, 0});
        // One square of side 4, made of two triangles, serves all 180 tiles, which reach from -24
        // to 24 in x and from -12 to 48 in z.
        const auto square = make<Geometry>(std::vector{make<VertexStreamList>(std::vector{corners})},
                                           IndexStream::fromVector(StreamUsage::STATIC, {0, 2, 1, 0, 3, 2}));
        for (int x = -6; x < 6; ++x) {
            for (int z = -3; z < 12; ++z) {
                const auto tile = make<Mesh>(square, make<Material>(_ground));
                // For a negative odd sum the remainder is -1, which still counts as true, so the
                // chequered pattern goes on across zero.
                tile->properties.setProperty("diffuseColor", (x + z) % 2 ? 0x9C8F6BFF : 0x958863FF);
                scene->addChild(tile);
                SceneNodeUtils::setLocalToWorld(tile.get(), glm::translate(mat4(1), vec3(x * 4, 0, z * 4)));
            }
        }
    }

    const Ref<Effect> _ground = make<Effect>(make<BasicShader>());
    const Ref<Shader> _paint = make<RimShader>();
};

}  // namespace

// Each effect at five moments: above as moved by the CPU, below as moved by the GPU.
SHOT(particles) {
    // At 1280x720 a cell is 256x180.
    const int width = shot.width / Moments, height = shot.height / 4;
    Yard yard(shot.window, width, height);
    int row = 0, page = 0;
    for (const ShownEffect& shown : ShownEffects) {
        // Each effect takes two rows, so a page is full after two effects and testing before each
        // one is enough. The last page is not saved here but by main(), as its images are still in
        // the root.
        if (row == 4) {
            shot.save("particles-" + std::to_string(++page));
            shot.root->clear();
            row = 0;
        }
        for (const ParserClass parser : {parserClass<ParticleCpuXmlParser>, parserClass<ParticleXmlParser>}) {
            int column = 0;
            for (const Image& picture : yard.film(shown, parser)) {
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
