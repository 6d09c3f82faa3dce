#pragma once
#include "tools/backdrops/RayTracedScene.h"

// One side of the hangar, as seen from inside: x points away from the viewer, y to the left and z up, from
// the middle of the wall's foot, in metres.
struct Scenery {
    static constexpr float Half = 11, High = 11;

    struct Lamp {  // a lamp that hangs under a shade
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
    std::vector<vec3> banners;         // the middle of each banner's upper edge
    std::vector<mat4> hulls, turrets;  // places of the parked tanks' hulls and turrets
};

Scenery gate(float high);  // an open gate, with the evening outside
Scenery workshop();        // a turret hangs above its hull
Scenery projection();      // the workshop's hall, with a ring of light where the tank stands
Scenery bays();            // where other tanks are parked for the night
Scenery depot();

void addShade(Solid& solid, const Scenery::Lamp& lamp);
RayTracedScene::Surface sceneryLook(const Atlas::Spot& spot);
