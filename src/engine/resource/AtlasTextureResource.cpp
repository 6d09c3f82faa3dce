/*
 * Starts loading the atlas texture at once and fills a table of named pictures from a JSON
 * description. If the description is a file path, the frames may arrive after construction,
 * through the shared loader's `complete` signal. Until then hasFrame() is false, getFrame() throws
 * and the two UV functions return zero vectors.
 */
#include "engine/resource/AtlasTextureResource.h"

#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/AnimationController.h"
#include "engine/scene/Sprite2D.h"
#include "shell/AssetFile.h"

// Finds ".atf" anywhere in the path, so "ui.atf?v=2" counts too.
AtlasTextureResource::AtlasTextureResource(const Json& json, const std::string& texturePath, int format,
                                           bool mipmap, uint32_t layer, std::string userData)
    : format(format),
      layer(layer),
      userData(std::move(userData)),
      _isAtf(texturePath.find(".atf") != texturePath.npos),
      _textureResource(TextureLoader::load(texturePath, mipmap)) {
    if (!json.isText()) {
        describe(json);
        return;
    }
    const auto loader = ByteArrayLoader::load(json.text());
    // The shared loader may have finished before this atlas could listen to `complete`, so its
    // bytes are then read directly.
    if (loader->state() == Loader::State::Loaded) {
        loaded(*loader);
    } else {
        loader->complete.add(this, &AtlasTextureResource::loaded);
    }
}

// If the description is damaged, reads the installed copy. This happens synchronously, since other listeners
// of `loader.complete` need the frames now. If the copy is damaged too, the pictures stay empty, but the page
// opens.
void AtlasTextureResource::loaded(Loader& loader) {
    loader.complete.remove(this, &AtlasTextureResource::loaded);
    const auto read = [&](const Bytes& bytes) {
        try {
            if (!bytes.empty()) describe(ByteArrayLoader::getJSON(bytes));
        } catch (const Error& error) {
            logLine(loader.name + ": " + error.what());
        }
    };
    read(static_cast<ByteArrayLoader&>(loader).byteArray());
    // An empty table covers missing bytes, invalid JSON and a description without pictures alike.
    if (!_frames.empty()) return;
    assetFiles().syncDeleteDamagedFile(loader.name);
    read(assetFiles().syncLoadFileFromAppFolder(loader.name).value_or(Bytes()));
}

void AtlasTextureResource::describe(const Json& json) {
    const auto whole = [](const Json& number) { return static_cast<int>(number.number()); };
    _imageWidth = whole(json["meta"]["size"]["w"]);
    _imageHeight = whole(json["meta"]["size"]["h"]);
    // A scale that isn't a number, such as the text "2", leaves `_scale` unchanged, 1 by default.
    if (const Json& scale = json["meta"]["scale"]; scale.isNumber()) _scale = scale.number();
    for (const auto& [name, picture] : json["frames"].object()) {
        const Json &frame = picture["frame"], &size = picture["sourceSize"];
        _frames[name] = {whole(frame["x"]), whole(frame["y"]), whole(frame["w"]),
                         whole(frame["h"]), whole(size["w"]),  whole(size["h"])};
    }
}

const AtlasTextureResource::Frame& AtlasTextureResource::getFrame(const std::string& name) const {
    const auto found = _frames.find(name);
    if (found == _frames.end()) throw Error("[AtlasTextureResource] no frame " + name);
    return found->second;
}

glm::vec4 AtlasTextureResource::getUMultipy(const std::string& name) const {
    if (!hasFrame(name)) return glm::vec4(0);
    const Frame& frame = getFrame(name);
    // With an image width of 1024, x = 256 and w = 128, this is (0.125, 0, 0.25, 0): u runs from
    // 0.25 at the left corner to 0.375 at the right.
    return glm::vec4(frame.w, 0, frame.x, 0) / float(_imageWidth);
}
glm::vec4 AtlasTextureResource::getVMultipy(const std::string& name) const {
    if (!hasFrame(name)) return glm::vec4(0);
    const Frame& frame = getFrame(name);
    // v depends on the corner's y, so the height goes into the second component.
    return glm::vec4(0, frame.h, frame.y, 0) / float(_imageHeight);
}

void AtlasTextureResource::createShowTime(Sprite2D& sprite, uint32_t showTime) {
    const uint32_t end = showTime + 500;
    // A `showTime` of 2000 gives alpha 1 at 0 and 2000 ms and 0 at 2500; the middle key keeps the
    // sprite opaque until the fade begins.
    const std::vector<Ref<AbstractTimeline>> timelines{
        make<ScalarTimeline>("alpha", std::vector{0u, showTime, end}, std::vector{1., 1., 0.}),
        make<BoolenTimeline>("visible", end, std::vector{true, false})};
    sprite.addController(make<AnimationController>(timelines, false));
}
