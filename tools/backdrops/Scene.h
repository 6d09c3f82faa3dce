#pragma once
#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// Paints the background of a page with lists: out of focus and dark, so that it doesn't distract.
Texture paintScene(const Json& plan);
