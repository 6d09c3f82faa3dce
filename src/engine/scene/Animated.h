#pragma once
#include <functional>
#include <string_view>

#include "runtime/base/Ref.h"

// Something whose values a timeline moves: scene nodes, particles.
class Animated : public Tracked {
public:
    virtual ~Animated() = default;
    // Writes the property that a path names ("alpha", "properties.diffuseColor"): numbers, colours as
    // 0xRRGGBBAA, and truths as 0 or 1. Looked up once for each timeline and target; empty where there is
    // none.
    using Setter = std::function<void(double)>;
    virtual Setter animatedProperty(std::string_view path) = 0;
};
