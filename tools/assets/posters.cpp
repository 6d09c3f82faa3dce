#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// Advertising posters, described like backdrops. The name is the path of the picture: the client contains
// those below "assets/", and the content server delivers those below "promotions/" with the operators' pages.
// "band": [top, height] keeps only these of the 536 rows of pixels, for a wide picture at the top of a page.

namespace {

constexpr int Width = 1221, Height = 536;  // a page of the sale window, at 1.5 pixels per layout unit

// Paints a poster, and darkens its left part, where the text is.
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

// Sample pages for the sale window, as the game's operators would write them. The content server delivers
// them.
ASSETS(promotions, "promotions", ".xml") {
    out.shipPlain("promotions/" + sources[0].name + ".xml", span(sources[0].text));
}
