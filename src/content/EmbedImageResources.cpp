#include "content/EmbedImageResources.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

std::optional<Image> EmbedImageResources::image(const std::string& name) {
    const auto png = rt().files.read(Root::App, "images/" + name + ".png");
    return png ? Image::decode(*png) : std::nullopt;
}

Json EmbedImageResources::clip(const std::string& name) {
    const auto text = rt().files.read(Root::App, "clips/" + name + ".json");
    auto artwork = text ? Json::parse(view(*text)) : std::nullopt;
    if (!artwork) throw Error("there is no clip named " + name);
    return *std::move(artwork);
}
