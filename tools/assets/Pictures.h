#pragma once
#include <functional>

#include "Assets.h"

// Draws the pictures of a description and passes each to `ship` with its name. pictures.cpp explains the
// format.
void drawPictures(const Source& source, const std::function<void(std::string name, Bytes png)>& ship);

// Ships an atlas: one texture with the given PNG files, and a table of their places. atlases.cpp explains
// atlases. If `name` ends in ".atf", so does the texture's name.
using PngFiles = std::vector<std::pair<std::string, Bytes>>;
void shipAtlas(std::string name, const PngFiles& files, Output& out);
