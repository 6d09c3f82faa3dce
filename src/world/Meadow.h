#pragma once
#include <string>

#include "engine/scene/Mesh.h"

// Creates the grass around the camera, with the textures of a map.
Ref<Mesh> meadow(const std::string& texturePath);

// Call before each frame. Hides the grass while its textures are missing, as after a lost context: it would
// look like grey rectangles.
void showMeadow(Mesh& meadow);
