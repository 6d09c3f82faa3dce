#pragma once
#include <string>

#include "runtime/base/Json.h"
#include "runtime/display/Image.h"

// What is at hand before any file is loaded: images by the names that assets/images/ gives them, and the
// artwork of assets/clips/.
struct EmbedImageResources {
    static Image image(const std::string& name);  // an empty one where it is missing or damaged
    static Json clip(const std::string& name);
};
