#pragma once
#include "Dice.h"
#include "Outdoors.h"

// A cloud, or smoke: domes with smaller domes on them, lit in a few flat tones like the models. Coordinates
// are in degrees as seen by the viewer, to the right and up.
class Cloud {
public:
    Cloud(const Cumulus& shape, const Daylight& daylight, uint32_t seed);
    static Cloud smoke(vec2 mouth, const Daylight& daylight, uint32_t seed);  // smoke from a chimney

    // Returns the colour of a pixel: that of the air, or of the cloud in front of it.
    vec3 before(vec3 air, vec2 at, vec2 pixel) const;

private:
    struct Dome {
        vec3 at;  // z points towards the viewer
        float radius;
        vec3 lean;  // direction of this dome from the larger one that it sits on
        std::vector<Dome> more;
    };
    struct Surface {
        float near = -INFINITY;
        vec3 normal{0, 0, 1};
    };
    Cloud(float turn, const Daylight& daylight, vec3 lit, vec3 shade, vec4 seen);
    void add(Dome dome, Dice& dice);
    static void grow(Dome& dome, int times, Dice& dice);
    static void look(const Dome& dome, vec2 at, Surface& seen);

    float _turn;
    vec3 _tones[4];  // from dark to bright
    vec3 _light;     // direction to the light
    vec4 _seen;      // elevations: the cloud leaves the haze between x and y, and fades out between z and w
    std::vector<Dome> _domes;
    vec2 _low{INFINITY}, _high{-INFINITY};
};

// A broken layer of clouds in the evening, seen from below. `dense` is its density at a place. `edge` is
// above 0 where the edge of a cloud faces the sun (which is low, at x = 0), and below 0 on the other side.
struct CloudLayer {
    CloudLayer(vec2 place);
    float dense, edge;
};
