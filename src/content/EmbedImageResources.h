#pragma once
#include <string>

#include "runtime/base/Json.h"
#include "runtime/display/Image.h"

// Images from assets/images/ and artwork from assets/clips/, by name. These files are installed with the
// client, so they are never downloaded.
struct EmbedImageResources {
    static Image image(const std::string& name);  // empty if it is missing or damaged
    static Json clip(const std::string& name);
};
