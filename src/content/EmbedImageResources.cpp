#include "content/EmbedImageResources.h"

#include "runtime/Runtime.h"

std::optional<Image> EmbedImageResources::image(const std::string& name) {
    const auto png = rt().files.read(Root::App, "images/" + name + ".png");
    return png ? Image::decode(*png) : std::nullopt;
}
