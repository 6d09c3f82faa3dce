/*
 * Reads installed pictures and clip artwork by name from the application folder. A missing or
 * damaged image is logged and replaced by an empty one, while a missing or damaged clip throws an
 * Error.
 */
#include "content/EmbedImageResources.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

Image EmbedImageResources::image(const std::string& name) {
    const auto png = rt().files.read(Root::App, "images/" + name + ".png");
    auto image = png ? Image::decode(*png) : std::nullopt;
    if (!image) logLine("[EmbedImageResources] missing or damaged image: " + name);
    return std::move(image).value_or(Image());
}

Json EmbedImageResources::clip(const std::string& name) {
    const auto text = rt().files.read(Root::App, "clips/" + name + ".json");
    auto artwork = text ? Json::parse(view(*text)) : std::nullopt;
    if (!artwork) throw Error("[EmbedImageResources] missing or damaged clip: " + name);
    return *std::move(artwork);
}
