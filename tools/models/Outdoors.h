#pragma once
#include "Atlas.h"

// A cloud, in degrees as seen by the viewer: its direction, its base, its size, and the place of its highest
// tower along it (-1 to 1).
struct Cumulus {
    float turn, base, wide, high, peak;
};

// The light and the colours at the time of day at which a battle takes place. Light is linear, all others are
// display colours.
struct Daylight {
    vec3 sun;  // direction to the sun
    // The light of the sun, then that of the sky at the horizon and above, and of the ground.
    vec3 sunshine;
    vec3 low, high, below;
    vec3 haze;
    // The colours of the sky: at the horizon towards the sun and opposite, upwards from there, and around the
    // sun.
    vec3 horizon, lee, pale, middle, top, glow;
    vec3 cloud, shade;  // its lit and its shaded side
    vec3 hills[3];      // from far to near
    vec4 ridge;         // colour of the farthest hills in the sun, and the strength of this
    float disc;         // elevation of the visible sun, in degrees
    std::vector<Cumulus> clouds;
    vec3 cool, warm;  // tones of dark and of bright parts
};
// "evening", "dusk" or "morning".
const Daylight& daylightNamed(const std::string& name);

// airAt() returns the colour of the sky in a direction, and hazy() that of a thing when the air in front of
// it takes a share. x is to the right, y up and z forward, as in models.
vec3 airAt(const Daylight& daylight, vec3 way);
vec3 hazy(const Daylight& daylight, vec3 color, vec3 at, float share);
// Return the colour of a distant slope, which gets a share `lit` of the sun: without haze, and with haze,
// which is thickest in the valleys.
vec3 sunlit(const Daylight& daylight, vec3 color, float lit);
vec3 slope(const Daylight& daylight, vec3 color, float lit, vec3 at, float haze);

inline const vec3 grass = rgb(0x6B7649);
inline const Paint turf{grass};

// The surroundings of a map: fields and villages in front of hills of a kind, clouds and smoke. sky() paints
// the picture and returns the model.
enum class Hills { Rolling, Peaks, Tables };
ModelFile sky(Texture& picture, const Daylight& daylight, Hills hills);
