#pragma once
#include "Outdoors.h"

// What rises behind the hills round a map, worn by water, and painted column by column as one sees it.
class Mountains {
public:
    Mountains(Hills kind, const Hour& hour, int columns);

    // What a pixel there shows: the air, or the mountain before it. In degrees, up and how high the pixel is.
    vec3 before(vec3 air, int column, float elevation, float pixel) const;

private:
    struct Crest {
        float elevation;
        vec3 color;
    };
    std::vector<std::vector<Crest>> _columns;  // of what is not hidden, from near to far
};
