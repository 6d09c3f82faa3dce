#pragma once
#include <glm/vec2.hpp>

#include "runtime/base/Ref.h"

class Group;
class Mesh;
struct TankModelInfo;

// The shadow of a tank in a low sun. It is calculated from a few boxes, so that it follows the rotation of
// hull and turret. The soft spot below the tank is a different shadow.
class SunShadow {
public:
    explicit SunShadow(const TankModelInfo& tank);
    ~SunShadow();

    void addTo(Group& scene);
    void hide();
    // `at` is a position on the ground, and `ahead` a direction of length 1. `fall` leads from a point 1 m
    // above the ground to its shadow.
    struct Part {
        glm::dvec2 at, ahead;
    };
    void place(Part hull, Part turret, glm::dvec2 fall);

private:
    struct Box {
        double back, front, half, low, high;  // `half` is half the width
    };
    const Box _boxes[4];  // two of the hull, two of the turret
    const Ref<Mesh> _mesh;
};
