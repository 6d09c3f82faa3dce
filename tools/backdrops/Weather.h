#pragma once
#include <functional>
#include <string>

#include "engine/render/Space.h"

// What a field lies in: linear light, and the air through which one sees it.
struct Weather {
    vec3 sunshine;
    std::function<vec3(vec3 way)> sky;
    vec3 haze;
    float clear;           // metres after which much is lost in the haze
    bool hasSnow = false;  // on all that faces up
    bool isDark = false;   // so that headlights light the ground
};

// "evening", "dusk", "morning", "night" and "winter". The sky is brightest towards the `glow`.
Weather weatherNamed(const std::string& name, vec3 glow);
