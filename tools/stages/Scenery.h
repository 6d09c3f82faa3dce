#pragma once
#include "tools/backdrops/RayTracedScene.h"

// One side of the hangar, as seen from inside: x points away from the viewer, y to the left and z up, from
// the middle of the wall's foot, in metres.
struct Scenery {
    static constexpr float Half = 11, High = 11;

    struct Lamp {  // with a shade
        float x, y, z, power = 1;
    };
    struct Sun {
        vec3 at, color;
        float beam = 0;
    };
    Solid solid;
    std::vector<Lamp> lamps;
    std::vector<Sun> suns;
    vec3 haze{.012f, .022f, .03f};
    std::vector<vec3> banners;         // the middle of their upper edges
    std::vector<mat4> hulls, turrets;  // of the tanks parked there
};

Scenery gate(float high);  // open to the evening
Scenery workshop();        // a turret hangs above its hull
Scenery projection();      // the workshop's hall, with a ring of light where the tank stands
Scenery bays();            // where other tanks are parked for the night
Scenery depot();

void addShade(Solid& solid, const Scenery::Lamp& lamp);
RayTracedScene::Surface sceneryLook(const Atlas::Spot& spot);
