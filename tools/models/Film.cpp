/*
 * Maps colours channel by channel; `film` also applies a curve, so it doesn't undo `linear`.
 */
#include "Film.h"

#include <glm/common.hpp>
#include <glm/exponential.hpp>

vec3 linear(vec3 seen) { return glm::pow(seen, vec3(2.2f)); }

vec3 film(vec3 light) {
    // Without this, the curve would turn light of -1 white.
    const vec3 x = glm::max(light, 0.f);
    const vec3 seen = x * (2.51f * x + .03f) / (x * (2.43f * x + .59f) + .14f);
    return glm::pow(glm::clamp(seen, 0.f, 1.f), vec3(1 / 2.2f));
}
