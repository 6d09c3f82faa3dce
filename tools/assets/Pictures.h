#pragma once
#include <functional>

#include "Assets.h"

// Draws the pictures that a description holds, each with its name; how one is written stands in pictures.cpp.
void drawPictures(const Source& source, const std::function<void(std::string name, Bytes png)>& ship);
