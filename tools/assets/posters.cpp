#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// What advertises. A poster is written as a backdrop is, and lies under its own name: below "assets/" the
// client ships it, below "promotions/" the content server hands it out with the operators' pages.
// With "band": [top, height] only these of its 536 lines are kept, for the head of a page.

namespace {

constexpr int Width = 1221, Height = 536;  // a page of the sale window, at one and a half pixels a unit

// Dark at the left, where the words stand.
Texture posterOf(const Json& plan) {
    Texture poster = paintBackdrop(plan, {Width, Height});
    for (int i = 0; i < Width * Height; ++i)
        poster.pixels[i] *= .22f + .78f * glm::smoothstep(.28f, .58f, float(i % Width) / Width);
    const Json& band = plan["band"];
    if (band.isArray()) {
        const auto from = poster.pixels.begin() + int(band[0].number()) * Width;
        poster.height = int(band[1].number());
        poster.pixels = std::vector(from, from + poster.height * Width);
    }
    return poster;
}

}  // namespace

ASSETS(posters, "posters", ".json") {
    out.shipPlain(sources[0].name + ".png", posterOf(readJson(sources[0])).png());
}

// Pages as the operators write them: plain views, without the kit's pieces.
ASSETS(promotions, "promotions", ".xml") {
    out.shipPlain("promotions/" + sources[0].name + ".xml", span(sources[0].text));
}
