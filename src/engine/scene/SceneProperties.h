#pragma once
#include "engine/render/PropertySet.h"

// Scene properties derived from the viewport's size.
struct SceneProperties {
    inline static const Name VIEWPORT_WIDTH = "viewportWidth", VIEWPORT_HEIGHT = "viewportHeight",
                             VIEWPORT2D_MATRIX = "viewport2DMatrix";  // from pixels to clip space
};
