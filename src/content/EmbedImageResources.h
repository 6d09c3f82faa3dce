#pragma once
#include <string>

#include "runtime/base/Json.h"
#include "runtime/display/Image.h"

// Images from assets/images/ and artwork from assets/clips/, by name. They are installed with the client and
// available before anything is loaded.
struct EmbedImageResources {
    static Image image(const std::string& name);  // empty if it is missing or damaged
    static Json clip(const std::string& name);
};
