#pragma once
#include "engine/render/Space.h"

// Random numbers for particles. "Percent" is a fraction here: 0.2 gives factors from above 0.8 to 1, -0.5
// from 1 to below 1.5, and 0 gives 1 without using a random number.
struct ParticleRandomGenerater {
    static double randomPercentLimit(double percent);
    static double randomPercent(double value, double percent) { return value * randomPercentLimit(percent); }
    static void randomPercentVector(const dvec3& percent, dvec3& out);
    static double randomOne();  // from -1 to below 1
    // Returns a value between `min` and `max` with a random sign.
    static double randomLimit(double max, double min = 0);
    static dvec3& unitVector(dvec3& out);
    // Distributes a direction over the sides of a cube instead of a sphere; returns a unit vector.
    static dvec3 boxPosition(dvec3 way);
    static dvec3& startPosition(int shape, const dvec3& maxSize, double minSize, dvec3& out);
};
