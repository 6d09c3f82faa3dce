/*
 * Renders tanks, battle maps and the hangar, and saves the views under their own names. One image
 * node in the shot's root receives each rendering in turn. Tanks are shown through look(), which
 * is given the camera's place, while maps and hangar let a world place the camera and then call
 * draw(). For these two, the data tables are loaded before any world is built.
 */
#include "Showcase.h"
#include "content/ResourceController.h"
#include "content/StaticDataMapping.h"
#include "engine/render/RimShader.h"
#include "engine/scene/Mesh.h"
#include "runtime/base/Physics.h"
#include "runtime/display/Display.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "world/ExhibitionCameraController.h"
#include "world/ExhibitionWorld.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankDisplayObject.h"
#include "world/TankInfoManager.h"

namespace {

struct Show : Showcase {
    const Ref<ImageNode> image = make<ImageNode>();

    Show(Shot& shot, uint32_t background) : Showcase(shot.window, shot.width, shot.height) {
        viewport.backgroundColor = background;
        shot.root->add(image);
    }
    void loadTables() {
        // Loading goes on in the event loop, so the loop must be run until the tables are
        // complete; init() follows only then.
        StaticDataMapping::instance()->loadAll();
        while (!StaticDataMapping::instance()->isComplete()) rt().loop.runFor(1);
        tankInfos().init();
    }
    // Leaves the camera as it is, so the caller must place it first.
    void draw() {
        finishLoading();
        scene->render(viewport, &image->image);
        std::printf("%zu triangles in %zu draws\n", scene->numTriangles(), scene->numDrawCalls());
    }
    void look(vec3 from, vec3 to, float degrees) { image->image = picture(from, to, degrees); }
};

struct Ground : World {
    explicit Ground(Ref<Scene> scene) : World(std::move(scene), Configuration::BATTLE_FOV) {
        _physicalObject = PhysicsWorld::make();
    }
    void look(vec3 from, vec3 to) {
        // lookAtLH() maps the world to the camera, and its inverse is the camera's own place in
        // the world. The two points must not lie straight above each other, since up is the y
        // axis.
        SceneNodeUtils::setLocalToWorld(camera().get(), glm::inverse(glm::lookAtLH(from, to, vec3(0, 1, 0))));
    }
};

}  // namespace

// All tanks that can be bought, as other players see them in a battle, and one from near.
SHOT(tanks) {
    const std::vector<std::string> names{"lynx",   "lepus", "taurus", "aquila", "vela",
                                         "corvus", "lupus", "apus",   "draco",  "hydra"};
    // Five to a row by integer division: place 7 is column 2 of row 1, at (0, 10).
    const auto at = [](int place) { return vec2(place % 5 * 6.5f - 13, place / 5 * 10); };
    {
        Show field(shot, 0x857C62FF);
        const auto shader = make<RimShader>();
        field.scene->properties.setProperty("shadowFall", vec2(-1.87f, .39f));
        const PropertySet look{{"skyColor", vec4(.9)}, {"groundColor", vec4(1.8)}, {"evenGloss", .18}};
        for (int i = 0; i < int(names.size()); ++i) {
            const float turn = 145 + 70 * i;
            field.addTank(names[i], shader, look, at(i), turn, "tank_body_far");
            field.add(ResourceController::TANK_PATH + names[i] + "/tank_turret_far.QXM", shader, look, at(i),
                      turn);
        }
        field.look({0, 12, -30}, {0, 0, 4}, 30);
        shot.save("tanks-field");
        field.look({0, 12, -110}, {0, 0, 4}, 30);
        shot.save("tanks-far");
        // Otherwise the field's image would stay in the root beside the one that the next Show
        // adds.
        shot.root->clear();
    }
    Show world(shot, 0x9AA3A5FF);
    const auto shader = make<RimShader>();
    for (int i = 0; i < int(names.size()); ++i) world.addTank(names[i], shader, Showcase::lobby, at(i), 145);
    world.look({0, 12, -30}, {0, 0, 4}, 30);
    shot.save("tanks-all");
    // Not saved here: the image remains in the root, so main() saves it after the drawing returns.
    world.look({-2, 3, -11}, {.5f, 1, 0}, 36);
}

// Each battle map from above, from a spawn point, and from near its middle.
SHOT(map3d) {
    Show show(shot, 0xA2AFB3FF);
    show.loadTables();
    show.scene->removeAllChildren();
    for (uint32_t id = 1; MapInfoManager::instance()->getMapInfo(id); ++id) {
        Ground world(show.scene);
        world.setMap(id);
        world.addToScene();
        Showcase::finishLoading();
        world.map()->displayObject().showBrushwood();
        const MapLayout& layout = world.map()->layout();
        const auto view = [&](const char* name, vec3 from, vec3 to) {
            world.look(from, to);
            show.draw();
            shot.save("map3d-" + world.map()->mapInfo().name + "-" + name);
        };
        for (const SpawnPoint& spawn : layout.playerSpawnPoints) {
            const auto tank = make<TankDisplayObject>();
            const mat4 place = compose({{spawn.position.x, 0, spawn.position.y}, {0, -spawn.angle, 0}});
            tank->far = true;
            tank->setTankModel(4);
            tank->setSkin(tank->modelInfo()->default_skin_id);
            world.displayObject()->addChild(tank);
            Showcase::finishLoading();
            SceneNodeUtils::setLocalToWorld(tank.get(), place);
        }
        // Needs at least one spawn point. With its y at -60, the camera stands at z -80 and looks
        // at z -43.
        const float start = layout.playerSpawnPoints[0].position.y;
        view("start", {0, 6.8f, start - 20}, {0, 3.5f, start + 17});
        view("middle", {70, 6.8f, -44}, {40, 3.5f, -20});
        // The camera is about 401 away from the middle here, so the fog has to begin farther out.
        show.scene->properties.setProperty("fogStart", 1000);
        view("above", {0, 400, -30}, {0, 0, 0});
    }
}

// The hangar: the opening spin, the nearest view, and another tank in another skin.
SHOT(hangar3d) {
    Show show(shot, 0x0B0E10FF);
    show.loadTables();
    show.scene->removeAllChildren();
    ExhibitionWorld world(show.scene);
    const auto dress = [&](uint32_t tank, std::optional<uint32_t> skin) {
        world.setTankModel(tank);
        // Without a skin given, the model's default is used, which is why the model is set first.
        world.setTankSkin(skin.value_or(world.tank().modelInfo()->default_skin_id));
        Showcase::finishLoading();
    };
    const auto after = [&](int frames, const char* name) {
        // Steps add up between pictures: "rest" comes 136 frames, about 4.5 seconds, after the
        // camera starts.
        for (int i = 0; i < frames; ++i) world.update(1. / 30);
        show.draw();
        shot.save(std::string("hangar3d-") + name);
    };
    dress(4, {});
    world.setToExhibtionMode();
    world.addToScene();
    world.startCamera();
    after(1, "opening");
    after(15, "spin");
    after(120, "rest");
    world.cameraController().mouseWheelHandler(30);
    dress(4, 2);
    after(1, "near");
    world.startCamera();
    dress(7, {});
    after(60, "other");
    world.dispose();
}
