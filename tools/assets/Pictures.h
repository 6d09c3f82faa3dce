#pragma once
#include <functional>

#include "Assets.h"

// Draws the pictures that a description holds, each with its name; how one is written stands in pictures.cpp.
void drawPictures(const Source& source, const std::function<void(std::string name, Bytes png)>& ship);

// One texture for pictures in PNG files by their names, and the table of their places; how atlases are made
// stands in atlases.cpp. A name that ends in ".atf" says what becomes of the texture.
using PngFiles = std::vector<std::pair<std::string, Bytes>>;
void shipAtlas(std::string name, const PngFiles& files, Output& out);
