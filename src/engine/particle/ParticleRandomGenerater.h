#pragma once
#include "engine/render/Space.h"

// Random numbers for particles. `percent` is a fraction, despite its name: for 0.2, the random factors are
// between 0.8 and 1; for -0.5, they are between 1 and 1.5.
struct ParticleRandomGenerater {
    static double randomPercentLimit(double percent);
    static double randomPercent(double value, double percent) { return value * randomPercentLimit(percent); }
    static void randomPercentVector(const dvec3& percent, dvec3& out);
    static double randomOne();  // from -1 to below 1
    // Returns a value between `min` and `max` with a random sign.
    static double randomLimit(double max, double min = 0);
    static dvec3& unitVector(dvec3& out);
    // Bends a direction towards the nearest axis, so that CUBE and BOX emitters start more particles near the
    // axes. Returns a unit vector.
    static dvec3 boxPosition(dvec3 way);
    static dvec3& startPosition(int shape, const dvec3& maxSize, double minSize, dvec3& out);
};
