#pragma once
#include <string>

#include "engine/render/Space.h"

// Paint in up to three colours, laid over anything by the place of each spot in metres.
class Camouflage {
public:
    // The motifs are listed in the source file.
    explicit Camouflage(const std::string& motif);

    // How much of each colour a spot has. What is missing to 1 is the paint below.
    vec3 shares(vec3 at, vec3 normal, float spot) const;

    using Motif = int (*)(vec3 at, vec2 flat);  // which colour, or -1 for none

private:
    Motif _motif;
};

// Soft clouds from 0 to 1, a metre wide.
float clouds(vec3 at, uint32_t seed);
// The same for places from 0 to 1, which go on without a seam.
float seamless(vec2 at, uint32_t seed);
