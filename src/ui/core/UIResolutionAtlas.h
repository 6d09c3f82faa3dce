#pragma once
#include <span>
#include <string_view>

#include <glm/vec2.hpp>

// How layout units are mapped onto the screens of one size.
struct UIResolutionAtlas {
    std::string_view size;
    // The largest and the smallest screen that this row is for, in pixels.
    glm::dvec2 maxResolution, minResolution;
    glm::dvec2 fixedZoomFactor;                     // pixels per layout unit
    double safeArea = 0;                            // pixels that a phone's notch takes on either side
    double normalWidth = 1024, normalHeight = 768;  // in layout units; a larger screen counts as wide or high

    bool holds(glm::dvec2 screen) const {
        return screen.x >= minResolution.x && screen.x <= maxResolution.x && screen.y >= minResolution.y &&
               screen.y <= maxResolution.y;
    }
};
extern const std::span<const UIResolutionAtlas> DEVICE_RESOLUTION_DICT;
const UIResolutionAtlas* resolutionAtlas(std::string_view size);  // null if there is none
