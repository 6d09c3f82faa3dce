#pragma once
#include "Atlas.h"

// A cloud, in degrees as one sees it: where it stands, its base, its size, and where along it its highest
// tower is (-1 to 1).
struct Cumulus {
    float turn, base, wide, high, peak;
};

// The time of day at which a map is fought for. Light is linear, all other colours are as one sees them.
struct Hour {
    vec3 sun;       // the way to it
    vec3 sunshine;  // its light, and that of the sky at the horizon and above, and from the ground
    vec3 low, high, below;
    vec3 haze;
    // Of the sky: the horizon's side towards the sun and the other one, upwards, and round the sun.
    vec3 horizon, lee, pale, middle, top, glow;
    vec3 cloud, shade;  // its lit side and the other
    vec3 hills[3];      // from far to near
    vec4 ridge;         // what the sun makes of the farthest, and how much
    float disc;         // how high one sees the sun itself, in degrees
    std::vector<Cumulus> clouds;
    vec3 cool, warm;  // how dark and bright things are toned
};
// "evening", "dusk" or "morning".
const Hour& hourNamed(const std::string& name);

// The sky's colour where `way` leads, and what is left of a thing's own when the air before it takes a share.
// Here, as in models, x is to the right, y up and z forward.
vec3 airAt(const Hour& hour, vec3 way);
vec3 hazy(const Hour& hour, vec3 color, vec3 at, float share);
// A slope far away, on which so much of the sun falls, and the same in the haze, which lies thickest in the
// valleys.
vec3 sunlit(const Hour& hour, vec3 color, float lit);
vec3 slope(const Hour& hour, vec3 color, float lit, vec3 at, float haze);

inline const vec3 grass = rgb(0x6B7649);
inline const Paint turf{grass};

// What lies round a map: fields and villages before hills of a kind, clouds and smoke, and its picture.
enum class Hills { Rolling, Peaks, Tables };
ModelFile sky(Texture& picture, const Hour& hour, Hills hills);
