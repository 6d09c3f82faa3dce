#include <pugixml.hpp>
#include <sstream>

#include "Shot.h"
#include "engine/model/QXParser.h"
#include "engine/render/BasicShader.h"
#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "runtime/Display.h"
#include "runtime/Runtime.h"
#include "runtime/SystemRuntime.h"

namespace {

// Lit from where one looks and from above, as a tank is that shows its relief.
class TankLight : public BasicShader {
    std::string pixel(Build& b) override {
        const std::string color = BasicShader::pixel(b), world = b.mesh.getParameter("localToWorld", 16);
        const std::string normal =
            b.vary(3, Build::fill("mat3({}) * {}", {world, b.attribute(VertexComponent::NORMAL)}));
        const std::string place =
            b.vary(3, Build::fill("({} * vec4({}, 1.)).xyz", {world, b.attribute(VertexComponent::XYZ)}));
        const std::string gloss = b.mesh.getTextureParameter("lightHeightMap");
        b.fs("vec3 n = normalize({}), eye = normalize({} - {});", normal,
             b.scene.getParameter("cameraPosition", 3), place);
        b.fs("{}.rgb *= max(0., dot(n, eye)) + mix(vec3(.2), vec3(.92), .5 + .5 * n.y);", color);
        b.fs("{}.rgb += pow(max(0., dot(n, normalize(eye + vec3(0, 1, 0)))), 10.) * texture({}, {}).a;",
             color, gloss, b.vary(2, b.attribute(VertexComponent::UV)));
        return color;
    }
};

class MapLight : public BasicShader {
    std::string pixel(Build& b) override {
        const std::string color = BasicShader::pixel(b);
        if (b.mesh.propertyExists("ambientMap"))
            b.fs("{}.rgb *= 2. * texture({}, {}).rgb;", color, b.mesh.getTextureParameter("ambientMap"),
                 b.vary(2, b.attribute(VertexComponent::ST)));
        b.fs("{}.a = 1.;", color);
        return color;
    }
};

// The shipped models, without the game round them.
class World {
public:
    explicit World(Shot& shot, uint32_t background)
        : _shot(shot), _stage(shot.window), _viewport(_stage, shot.width, shot.height, 4) {
        SceneLoader::registerParser(parserClass<QXParser>);
        rt().stage3D = &_stage;
        _viewport.backgroundColor = background;
        _scene->addChild(_camera);
        shot.root->add(_picture);
    }
    ~World() { dropSingles(); }

    void add(const std::string& path, Ref<Shader> shader, vec2 at = vec2(0), float turn = 0,
             double layer = 10) {
        ParserOptions options;
        options.meshOptions.effect = make<Effect>(std::move(shader));
        options.meshOptions.meshPropertics.setProperty("layer", layer);
        options.dependencyPathFunction = [](const std::string& name, bool) {
            return name.substr(0, name.rfind('.')) + ".atf";
        };
        const auto group = make<Group>();
        _scene->addChild(group);
        group->load(path, options);
        finishLoading();
        const mat4 place = glm::translate(mat4(1), vec3(at.x, 0, at.y));
        SceneNodeUtils::setLocalToWorld(group.get(), glm::rotate(place, glm::radians(turn), vec3(0, 1, 0)));
    }
    static Bytes read(const std::string& path) {
        const auto loader = ByteArrayLoader::load(path);
        finishLoading();
        return loader->byteArray();
    }
    void look(vec3 from, vec3 to, float degrees) {
        _camera->setFieldOfView(glm::radians(degrees));
        _camera->setZFar(2000);
        SceneNodeUtils::setLocalToWorld(_camera.get(), glm::inverse(glm::lookAtLH(from, to, vec3(0, 1, 0))));
        Image picture;
        _scene->render(_viewport, &picture);
        _picture->image = picture;
    }

private:
    static void finishLoading() {
        while (!ResourceLibrary::instance()->isCompleted()) rt().loop.runFor(1);
        rt().loop.runFor(0);
    }

    SystemRuntime _system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    Shot& _shot;
    Stage3D _stage;
    Viewport _viewport;
    const Ref<Scene> _scene = make<Scene>();
    const Ref<Camera> _camera = make<Camera>();
    const Ref<ImageNode> _picture = make<ImageNode>();
};

std::string tank(const std::string& name, const char* part = "tank") {
    return "assets/model/tank/" + name + "/" + part + ".QXM";
}

}  // namespace

// All that can be bought, and one from near.
SHOT(tanks) {
    World world(shot, 0x9AA3A5FF);
    int place = 0;
    for (const char* name :
         {"lynx", "lepus", "taurus", "aquila", "vela", "corvus", "lupus", "apus", "draco", "hydra"}) {
        world.add(tank(name), make<TankLight>(), {place % 5 * 6.5f - 13, place / 5 * 10}, 145);
        ++place;
    }
    world.look({0, 12, -30}, {0, 0, 4}, 30);
    shot.save("tanks-all");
    world.look({-2, 3, -11}, {.5f, 1, 0}, 36);
}

// A battle map, from above and from behind a tank.
SHOT(map3d) {
    World world(shot, 0xA2AFB3FF);
    const std::string folder = "assets/model/scene/saltmere/";
    world.add(folder + "saltmere.QXM", make<MapLight>(), {}, 0, 5);
    world.add(folder + "saltmere_sky.QXM", make<MapLight>(), {}, 0, 15);
    pugi::xml_document layout;
    const Bytes drawing = World::read(folder + "saltmere.svg");
    layout.load_buffer(drawing.data(), drawing.size());
    const auto middle = [](pugi::xml_node shape) {  // of an even number of corners
        std::istringstream points(shape.attribute("points").value());
        std::vector<vec2> corners;
        char comma;
        for (vec2 p; points >> p.x >> comma >> p.y;) corners.push_back(p);
        return (corners[0] + corners[corners.size() / 2]) / 2.f;
    };
    const vec2 origin = middle(layout.child("svg").find_child_by_attribute("fill", "#FF0000"));
    for (const pugi::xml_node shape : layout.child("svg").children()) {
        if (shape.attribute("fill").value() != std::string("#5C29FF")) continue;
        const vec2 at = (middle(shape) - origin) / 10.f;
        world.add(folder + "Brushwood/cao_" + shape.attribute("id").value() + ".QXM", make<MapLight>(),
                  {at.x, -at.y});
    }
    world.add(tank("taurus", "tank_body"), make<TankLight>(), {1, -38}, 2);
    world.add(tank("taurus", "tank_turret"), make<TankLight>(), {1, -38}, -12);
    world.add(tank("draco"), make<TankLight>(), {-3, -8}, 200);
    world.add(tank("lynx"), make<TankLight>(), {10, -22}, 150);
    world.look({0, 95, -95}, {0, 0, -8}, 50);
    shot.save("map3d-above");
    world.look({4, 8, -52}, {2, 1, -20}, 50);
}

// The lobby's stage.
SHOT(hangar3d) {
    World world(shot, 0x0B0E10FF);
    world.add("assets/model/scene/hangar/hangar.QXM", make<MapLight>());
    world.add(tank("taurus"), make<TankLight>());
    world.look({10, 3.6f, 11}, {0, 1.5f, 0}, 30);
}
