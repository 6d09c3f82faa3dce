#pragma once
#include "tools/backdrops/Photo.h"

// A side of the hangar as one looks into it: x is away from who looks, y to the left and z up, from the
// middle of its foot, in metres.
struct Scenery {
    static constexpr float Half = 11, High = 11;

    struct Lamp {  // under a shade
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
    std::vector<vec3> banners;         // by the middle of their upper edges
    std::vector<mat4> hulls, turrets;  // of the tanks that wait there
};

Scenery gate(float high);  // to the evening
Scenery workshop();        // a turret hangs over its hull
Scenery projection();      // its hall, with a ring of light in the tank's place
Scenery bays();            // in which others spend the night
Scenery depot();

void addShade(Solid& solid, const Scenery::Lamp& lamp);
Photo::Surface sceneryLook(const Atlas::Spot& spot);
