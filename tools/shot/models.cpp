#include <pugixml.hpp>
#include <sstream>

#include "Showcase.h"
#include "engine/render/BasicFogShader.h"
#include "engine/render/BrushwoodShader.h"
#include "engine/render/RimShader.h"
#include "runtime/display/Display.h"

namespace {

struct Show : Showcase {
    const Ref<ImageNode> image = make<ImageNode>();

    Show(Shot& shot, uint32_t background) : Showcase(shot.window, shot.width, shot.height) {
        viewport.backgroundColor = background;
        shot.root->add(image);
    }
    // The air of a map, out of its settings.
    void fog(const std::string& map) {
        pugi::xml_document settings;
        const Bytes text = read(map + ".xml");
        settings.load_buffer(text.data(), text.size());
        const auto number = [fog = settings.child("map").child("fog")](const char* name) {
            return fog.attribute(name).as_float();
        };
        scene->properties.setProperties(
            {{"fogColor", vec4(number("colorR"), number("colorG"), number("colorB"), 255) / 255.f},
             {"fogStart", number("start")},
             {"fogDistance", number("distance")}});
    }
    void look(vec3 from, vec3 to, float degrees) { image->image = picture(from, to, degrees); }
};

}  // namespace

// All that can be bought, and one from near.
SHOT(tanks) {
    Show world(shot, 0x9AA3A5FF);
    const auto shader = make<RimShader>();
    int place = 0;
    for (const char* name :
         {"lynx", "lepus", "taurus", "aquila", "vela", "corvus", "lupus", "apus", "draco", "hydra"}) {
        world.addTank(name, shader, Showcase::lobby, {place % 5 * 6.5f - 13, place / 5 * 10}, 145);
        ++place;
    }
    world.look({0, 12, -30}, {0, 0, 4}, 30);
    shot.save("tanks-all");
    world.look({-2, 3, -11}, {.5f, 1, 0}, 36);
}

// A battle map, from above and from behind a tank.
SHOT(map3d) {
    Show world(shot, 0xA2AFB3FF);
    const std::string folder = "assets/model/scene/saltmere/";
    world.fog(folder + "saltmere");
    world.add(folder + "saltmere.QXM", make<BasicFogShader>(), {{"layer", 5}});
    world.add(folder + "saltmere_sky.QXM", make<BasicShader>(), {{"layer", 15}});
    pugi::xml_document layout;
    const Bytes drawing = Showcase::read(folder + "saltmere.svg");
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
        world.add(folder + "Brushwood/cao_" + shape.attribute("id").value() + ".QXM", make<BrushwoodShader>(),
                  {{"blending", GpuBlending::Alpha}, {"layer", 20}, {"triangleCulling", 0}}, {at.x, -at.y});
    }
    const auto shader = make<RimShader>();
    world.addTank("taurus", shader, Showcase::battle, {1, -38}, 2, "tank_body");
    world.add("assets/model/tank/taurus/tank_turret.QXM", shader, Showcase::battle, {1, -38}, -12);
    world.addTank("draco", shader, Showcase::battle, {-3, -8}, 200);
    world.addTank("lynx", shader, Showcase::battle, {10, -22}, 150);
    world.look({0, 95, -95}, {0, 0, -8}, 50);
    shot.save("map3d-above");
    world.look({4, 8, -52}, {2, 1, -20}, 50);
}

// The lobby's stage.
SHOT(hangar3d) {
    Show world(shot, 0x0B0E10FF);
    world.fog("assets/model/scene/hangar/hangar");
    world.add("assets/model/scene/hangar/hangar.QXM", make<BasicFogShader>(), {{"layer", 5}});
    world.addTank("taurus", make<RimShader>(), Showcase::lobby);
    world.look({10, 3.6f, 11}, {0, 1.5f, 0}, 30);
}
