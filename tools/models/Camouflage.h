#pragma once
#include <string>

#include "engine/render/Space.h"

// A camouflage pattern in up to three colours, which depends on the position on the object, in metres.
class Camouflage {
public:
    // `motif` is the name of a pattern; the source file has a list of them.
    explicit Camouflage(const std::string& motif);

    // Returns how much of each colour is in a spot of the given size. If the sum is less than 1, the rest is
    // the paint below.
    vec3 shares(vec3 at, vec3 normal, float spot) const;

    using Motif = int (*)(vec3 at, vec2 flat);  // returns the index of a colour, or -1 for none

private:
    Motif _motif;
};

// Returns soft noise from 0 to 1, whose bright and dark patches are about a metre wide.
float clouds(vec3 at, uint32_t seed);
// Returns similar noise that repeats after a length of 1, so that a texture has no seams.
float seamless(vec2 at, uint32_t seed);
