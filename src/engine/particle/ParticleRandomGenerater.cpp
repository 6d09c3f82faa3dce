/*
 * Turns numbers from the runtime's random() into factors, directions and starting points for
 * particles.
 */
#include "engine/particle/ParticleRandomGenerater.h"

#include <glm/geometric.hpp>

#include "runtime/system/Runtime.h"

double ParticleRandomGenerater::randomPercentLimit(double percent) {
    return percent == 0 ? 1 : 1 - percent * rt().app.random();
}

void ParticleRandomGenerater::randomPercentVector(const dvec3& percent, dvec3& out) {
    for (int i = 0; i < 3; ++i) out[i] = randomPercentLimit(percent[i]);
}

double ParticleRandomGenerater::randomOne() { return 2 * rt().app.random() - 1; }

double ParticleRandomGenerater::randomLimit(double max, double min) {
    const double sign = rt().app.random() > 0.5 ? 1 : -1;
    return sign * (rt().app.random() * (max - min) + min);
}

dvec3& ParticleRandomGenerater::unitVector(dvec3& out) {
    // The zero vector has no direction, and normalizing it would divide by zero.
    do {
        for (int i = 0; i < 3; ++i) out[i] = randomOne();
    } while (out == dvec3(0));
    return out = glm::normalize(out);
}

dvec3 ParticleRandomGenerater::boxPosition(dvec3 way) {
    for (int axis = 0; axis < 3; ++axis) {
        const double others = std::max(std::abs(way[(axis + 1) % 3]), std::abs(way[(axis + 2) % 3]));
        // Only a component larger than both others becomes 1 or -1: (0.8, 0.4, 0.2) turns into (1,
        // 0.4, 0.2) and, as a unit vector, into about (0.91, 0.37, 0.18).
        if (std::abs(way[axis]) > others) way[axis] = way[axis] > 0 ? 1 : -1;
    }
    return glm::normalize(way);
}

dvec3& ParticleRandomGenerater::startPosition(int shape, const dvec3& maxSize, double minSize, dvec3& out) {
    enum { Point, Ellipsoid, Disc, Cube, Box = 5 };
    // For a size of 10 and a `minSize` of 0.4, the result is between 6 and 10.
    const auto within = [&](int axis) { return randomPercent(maxSize[axis], minSize); };
    if (shape == Point) {
        out = dvec3(0);
    } else if (shape == Disc && maxSize.y < 2) {
        out = {within(0), 0, 0};
        out.z = within(2);
    } else if (shape == Ellipsoid || shape == Cube || shape == Box) {
        for (int i = 0; i < 3; ++i) out[i] = within(i);
    }
    // For a disc whose y is 2 or more, `out` is still what the caller passed in.
    return out;
}
