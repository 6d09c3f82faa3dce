#pragma once
#include <string>

#include "engine/scene/Mesh.h"

// Creates the grass that is drawn around the camera, with the map's textures.
Ref<Mesh> meadow(const std::string& texturePath);

// Call before each frame. Hides the grass while its textures aren't loaded, since it would look like grey
// rectangles.
void showMeadow(Mesh& meadow);
