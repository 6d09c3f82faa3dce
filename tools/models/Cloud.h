#pragma once
#include "Dice.h"
#include "Outdoors.h"

// A cumulus or smoke in the hand of the models: domes on domes, lit in a few flat tones. All is in degrees as
// one sees it, to the right and up.
class Cloud {
public:
    Cloud(const Cumulus& shape, const Hour& hour, uint32_t seed);
    static Cloud smoke(vec2 mouth, const Hour& hour, uint32_t seed);  // out of a chimney

    // What a pixel there shows: the air, or the cloud before it.
    vec3 before(vec3 air, vec2 at, vec2 pixel) const;

private:
    struct Dome {
        vec3 at;  // z comes towards the eye
        float radius;
        vec3 lean;  // which way that faces on which it has grown
        std::vector<Dome> more;
    };
    struct Surface {
        float near = -INFINITY;
        vec3 normal{0, 0, 1};
    };
    Cloud(float turn, const Hour& hour, vec3 lit, vec3 shade, vec4 seen);
    void add(Dome dome, Dice& dice);
    static void grow(Dome& dome, int times, Dice& dice);
    static void look(const Dome& dome, vec2 at, Surface& seen);

    float _turn;
    vec3 _tones[4];  // from dark to bright
    vec3 _light;     // the way to it
    vec4 _seen;      // from where to where up it comes out of the haze, and is lost in the air
    std::vector<Dome> _domes;
    vec2 _low{INFINITY}, _high{-INFINITY};
};

// A broken layer of clouds, as one looks up to it in the evening: how dense it is at a place, and whether its
// edge there faces a sun that stands low at x = 0 (above 0) or the other side.
struct Veil {
    Veil(vec2 place);
    float dense, edge;
};
