#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/backdrops/Backdrop.h"

// The pictures on the cards of the battle page: the scenes in assets/cards/, which are written as backdrops
// are. Those of maps are made with the maps.

namespace {

constexpr int Width = 925, Height = 384;

std::string path(const std::string& name) { return "assets/ui2d/matching/" + name + ".png"; }

// At half its size, so that few rays are enough, and without the part that lies below a loading's bar.
Texture upperPart(Span backdrop) {
    const Image whole = *Image::decode(backdrop);
    const Image half = whole.scaled(Width, whole.height() * Width / whole.width(), true);
    Texture card(Width, Height);
    const uint8_t* from = half.pixels();
    for (vec4& pixel : card.pixels) {
        pixel = vec4(from[2], from[1], from[0], 255) / 255.f;
        from += 4;
    }
    return card;
}

}  // namespace

ASSETS(scenecards, "cards", ".json") {
    makeBackdrop(sources[0].name, readJson(sources[0]), [&](const std::string& name, Span bytes) {
        if (name.ends_with(".atf")) out.ship(path(sources[0].name), upperPart(bytes).png());
    });
}
