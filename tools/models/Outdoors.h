#pragma once
#include "Atlas.h"

// The time of day at which a map is fought for. Light is linear, all other colours are as one sees them.
struct Hour {
    vec3 sun;       // the way to it
    vec3 sunshine;  // its light, and that of the sky at the horizon and above, and from the ground
    vec3 low, high, below;
    vec3 haze;
    // Of the sky, upwards, and round the sun.
    vec3 horizon, pale, middle, top, glow;
    vec3 cloud, shade;  // its lit side and the other
    vec3 hills[3];      // from far to near
    vec3 cool, warm;    // how dark and bright things are toned
};
// "evening", "dusk" or "morning".
const Hour& hourNamed(const std::string& name);

inline const vec3 grass = rgb(0x6B7649);
inline const Paint turf{grass};

// What lies round a map: hills of a kind, clouds, smoke and the air behind them.
enum class Hills { Rolling, Peaks, Tables };
ModelFile sky(Texture& picture, const Hour& hour, Hills hills);
