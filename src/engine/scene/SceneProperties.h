#pragma once
#include "engine/render/PropertySet.h"

// What the size of the viewport gives to the shaders.
struct SceneProperties {
    inline static const Name VIEWPORT_WIDTH = "viewportWidth", VIEWPORT_HEIGHT = "viewportHeight",
                             VIEWPORT2D_MATRIX = "viewport2DMatrix";  // from pixels to clip space
};
