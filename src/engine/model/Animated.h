#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/Ref.h"

// What timelines move: a mesh, a sprite, a particle.
class Animated : public Tracked {
public:
    using Setter = std::function<void(double)>;  // flags are 0 and 1, colours 0xRRGGBBAA
    virtual ~Animated() = default;
    // Writes the property that a path leads to, as {"properties", "ambientColor"} or {"alpha"}. It keeps
    // whatever it writes into; an Error where there is no such property.
    virtual Setter setter(const std::vector<std::string>& path) = 0;
};
