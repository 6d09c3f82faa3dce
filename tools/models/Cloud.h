#pragma once
#include "Dice.h"
#include "Outdoors.h"

// A cumulus or smoke in the style of the models: domes on domes, lit in a few flat tones. Coordinates are in
// degrees as seen by the viewer, to the right and up.
class Cloud {
public:
    Cloud(const Cumulus& shape, const Daylight& daylight, uint32_t seed);
    static Cloud smoke(vec2 mouth, const Daylight& daylight, uint32_t seed);  // from a chimney

    // Returns the colour of a pixel: that of the air, or of the cloud in front of it.
    vec3 before(vec3 air, vec2 at, vec2 pixel) const;

private:
    struct Dome {
        vec3 at;  // z points towards the viewer
        float radius;
        vec3 lean;  // the direction that the dome below it faces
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
    vec4 _seen;      // elevations between which it emerges from the haze, and between which it fades out
    std::vector<Dome> _domes;
    vec2 _low{INFINITY}, _high{-INFINITY};
};

// A broken layer of clouds in the evening, seen from below: its density at a place, and whether the edge
// there faces the sun, which stands low at x = 0 (above 0), or the other side.
struct CloudLayer {
    CloudLayer(vec2 place);
    float dense, edge;
};
