#pragma once
#include "Atlas.h"

// A cloud, in degrees as seen by the viewer: its direction, its base, its size, and the position of its
// highest part (-1 is the left end, 1 the right end).
struct Cumulus {
    float turn, base, wide, high, peak;
};

// The light and the colours at the time of day at which a battle takes place. `sunshine`, `low`, `high` and
// `below` are linear light; the other colours are display colours.
struct Daylight {
    vec3 sun;  // direction to the sun
    // The light of the sun, the sky at the horizon (`low`) and above it (`high`), and the ground (`below`).
    vec3 sunshine;
    vec3 low, high, below;
    vec3 haze;
    // The colours of the sky: at the horizon towards the sun (`horizon`) and on the other side (`lee`), above
    // the horizon (`pale`, `middle`, `top`), and around the sun (`glow`).
    vec3 horizon, lee, pale, middle, top, glow;
    vec3 cloud, shade;  // lit side and shaded side of a cloud
    vec3 hills[3];      // colours of the hills, from far to near
    vec4 ridge;         // colour of the farthest hills in the sun; alpha: how strong it is
    float disc;         // elevation of the painted sun in degrees, lower than `sun`
    std::vector<Cumulus> clouds;
    vec3 cool, warm;  // tints of dark and of bright parts of the picture
};
// Returns the daylight "evening", "dusk" or "morning".
const Daylight& daylightNamed(const std::string& name);

// airAt() returns the colour of the sky in a direction. hazy() mixes that colour into the colour of an object
// at `at`, as haze does. x is to the right, y up and z forward, as in models.
vec3 airAt(const Daylight& daylight, vec3 way);
vec3 hazy(const Daylight& daylight, vec3 color, vec3 at, float share);
// sunlit() returns the colour of a distant slope that gets a share `lit` of the sun. slope() also adds haze,
// which is thickest in the valleys.
vec3 sunlit(const Daylight& daylight, vec3 color, float lit);
vec3 slope(const Daylight& daylight, vec3 color, float lit, vec3 at, float haze);

inline const vec3 grass = rgb(0x6B7649);
inline const Paint turf{grass};

// The surroundings of a map: fields and villages in front of hills, with clouds and smoke. sky()
// paints the picture and returns the model.
enum class Hills { Rolling, Peaks, Tables };
ModelFile sky(Texture& picture, const Daylight& daylight, Hills hills);
