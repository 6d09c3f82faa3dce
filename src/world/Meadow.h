#pragma once
#include <string>

#include "engine/scene/Mesh.h"

// The grass round the camera, on a map with these textures.
Ref<Mesh> meadow(const std::string& texturePath);

// Before each frame: without its textures, which a lost context takes, it would be grey boards.
void showMeadow(Mesh& meadow);
