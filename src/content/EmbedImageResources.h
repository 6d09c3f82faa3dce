#pragma once
#include <optional>
#include <string>

#include "runtime/Image.h"

// The images that are at hand before any file is loaded, by the names that assets/images/ gives them.
struct EmbedImageResources {
    static std::optional<Image> image(const std::string& name);
};
