#pragma once
#include <functional>
#include <string_view>

#include "runtime/base/Ref.h"

// Base class of what timelines can animate: scene nodes and particles.
class Animated : public Tracked {
public:
    virtual ~Animated() = default;
    // Returns a function that sets the property with the given path ("alpha", "properties.diffuseColor"), or
    // an empty one if there is no such property. Values are numbers, colours as 0xRRGGBBAA, and booleans as 0
    // or 1. A timeline calls this only once for each target.
    using Setter = std::function<void(double)>;
    virtual Setter animatedProperty(std::string_view path) = 0;
};
