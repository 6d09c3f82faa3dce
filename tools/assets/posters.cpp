#include <algorithm>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/backdrops/Backdrop.h"

// What advertises. A poster is written as a backdrop is, and lies under its own name: below "assets/" the
// client ships it, below "promotions/" the content server hands it out with the operators' pages.
// With "band": [top, height] only these of its 536 lines are kept, for the head of a page.

namespace {

constexpr int Width = 1221, Height = 536;  // a page of the sale window, at one and a half pixels a unit

// Without the part that lies below a loading's bar, and dark at the left, where the words stand.
Image posterOf(Span backdrop, const Json& band) {
    const double top = band.isNull() ? 0 : band[0].number();
    const int height = band.isNull() ? Height : int(band[1].number());
    Image poster(Width, height);
    poster.draw(Image::decode(backdrop)->scaled(1250, 676, true), {1, 0, 0, 0, 1, 0, 0, -top, 1});
    uint8_t* pixel = poster.edit();
    for (int i = 0; i < Width * height; ++i, pixel += 4) {
        const double t = std::clamp((double(i % Width) / Width - 0.28) / 0.3, 0.0, 1.0);
        const double light = 0.22 + 0.78 * t * t * (3 - 2 * t);
        for (int channel = 0; channel < 3; ++channel) pixel[channel] = uint8_t(pixel[channel] * light);
    }
    return poster;
}

}  // namespace

ASSETS(posters, "posters", ".json") {
    const Json plan = readJson(sources[0]);
    makeBackdrop("", plan, [&](const std::string& name, Span bytes) {
        if (name.ends_with(".atf"))
            out.shipPlain(sources[0].name + ".png", posterOf(bytes, plan["band"]).png());
    });
}

// Pages as the operators write them: plain views, without the kit's pieces.
ASSETS(promotions, "promotions", ".xml") {
    out.shipPlain("promotions/" + sources[0].name + ".xml", span(sources[0].text));
}
