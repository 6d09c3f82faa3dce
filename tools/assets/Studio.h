#pragma once
#include "tools/models/ModelRenderer.h"

// The light on goods that are rendered for a card: a warm lamp from above and a cool one from the side, as in
// the hangar.
inline vec3 studioLight(const ModelRenderer::Spot& spot) {
    const auto facing = [&](vec3 to) { return std::max(0.f, glm::dot(spot.normal, glm::normalize(to))); };
    const float pool = 1.08f - .14f * glm::length(spot.at - vec3(.4f, 1.5f, -.3f));
    const float shine = std::pow(facing(spot.eye + glm::normalize(vec3(.5f, 1, -.2f))), 24.f);
    return (vec3(.52f) + vec3(.8f, .73f, .62f) * facing({.75f, 1, -.15f}) +
            vec3(.16f, .24f, .34f) * facing({-.1f, .2f, 1}) + .3f * shine) *
           pool * 1.15f;
}

// If a colour is too bright for the screen, makes it paler, but keeps its hue. Without this, bright gold
// would look yellow.
inline vec3 exposed(vec3 light) {
    const float most = std::max({1.f, light.r, light.g, light.b});
    return glm::mix(light / most, vec3(1), .6f * (1 - 1 / most));
}
