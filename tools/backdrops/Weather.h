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
    bool isDark = false;   // if so, headlights light the ground
};

// Returns the weather "evening", "dusk", "morning", "night" or "winter". `glow` is the direction in which the
// sky is brightest.
Weather weatherNamed(const std::string& name, vec3 glow);
