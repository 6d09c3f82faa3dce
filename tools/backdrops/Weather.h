#pragma once
#include <functional>
#include <string>

#include "engine/render/Space.h"

// The light and the air of an outdoor scene. Colours are linear.
struct Weather {
    vec3 sunshine;
    std::function<vec3(vec3 way)> sky;
    vec3 haze;
    float clear;           // distance in metres at which haze hides most of a thing
    bool hasSnow = false;  // on all surfaces that face up
    bool isDark = false;   // so that headlights light the ground
};

// "evening", "dusk", "morning", "night" and "winter". The sky is brightest towards the `glow`.
Weather weatherNamed(const std::string& name, vec3 glow);
