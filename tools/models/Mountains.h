#pragma once
#include "Outdoors.h"

// The eroded mountains behind the hills around a map, painted column by column as seen from the map.
class Mountains {
public:
    Mountains(Hills kind, const Daylight& daylight, int columns);

    // Returns the colour of a pixel: that of the air, or of the mountain in front of it. `elevation` is the
    // position of the pixel and `pixel` its height, both in degrees.
    vec3 before(vec3 air, int column, float elevation, float pixel) const;

private:
    struct Crest {
        float elevation;
        vec3 color;
    };
    std::vector<std::vector<Crest>> _columns;  // the visible slopes of each column, from near to far
};
