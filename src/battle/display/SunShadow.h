#pragma once
#include <glm/vec2.hpp>

#include "runtime/base/Ref.h"

class Group;
class Mesh;
struct TankModelInfo;

// The shadow that a tank throws in a low sun: that of a few boxes, so that it follows hull and turret however
// they are turned. The soft spot below the tank is another one.
class SunShadow {
public:
    explicit SunShadow(const TankModelInfo& tank);
    ~SunShadow();

    void addTo(Group& scene);
    void hide();
    // `fall` is how far a shadow lies from what is 1 m high; ways have a length of 1.
    struct Part {
        glm::dvec2 at, ahead;
    };
    void place(Part hull, Part turret, glm::dvec2 fall);

private:
    struct Box {
        double back, front, half, low, high;  // half its width
    };
    const Box _boxes[4];  // two of the hull, two of the turret
    const Ref<Mesh> _mesh;
};
