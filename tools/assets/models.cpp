/*
 * Turns descriptions of tanks, maps, things, effects and decals into files of the application.
 * Simple kinds hand the parsed plan to a recipe through make(), and the recipe passes each file by
 * name to the sink from shipTo(). The cards, charts and decals are composed here, pixel by pixel
 * or by scaling. What goes through shipTo() gets density 2 if its name ends in .png, while direct
 * calls of out.ship() leave the bytes as they are.
 */
#include "Pictures.h"
#include "runtime/base/Numbers.h"
#include "runtime/display/Image.h"
#include "tools/models/Foliage.h"
#include "tools/models/Ground.h"
#include "tools/models/Recipes.h"

namespace {

using Recipe = void (*)(const std::string& name, const Json& plan, const FileSink& ship);

FileSink shipTo(Output& out) {
    // The sink holds `out` by reference, so it must not be used after the maker's call has ended.
    return [&](const std::string& name, Span bytes) {
        if (!name.ends_with(".png")) return out.ship(name, bytes);
        auto icon = *Image::decode(bytes);
        icon.setDensity(2);
        out.ship(name, icon.png());
    };
}
void make(Recipe recipe, const Source& source, Output& out) {
    recipe(source.name, readJson(source), shipTo(out));
}

}  // namespace

ASSETS(tanks, "models/tanks", ".json") { make(makeTank, sources[0], out); }
ASSETS(maps, "models/maps", ".json") { make(makeBattleMap, sources[0], out); }
// The sources only start the job, as the picture doesn't depend on them, but their text counts in
// its checksum, so a changed map makes it again.
ASSETS_TOGETHER(leaves, "models/maps", ".json") {  // shared by all maps
    out.ship("assets/texture/scene/common/leaves.atf", Foliage::picture().png(true));
}
// Pictures of the maps. The battle page shows the whole picture, the lists of maps show its middle, from an
// atlas, and the reward for a new level shows a strip of the middle.
ASSETS_TOGETHER(cards, "models/maps", ".json") {
    constexpr int Width = 925, Height = 384;
    PngFiles cards;
    for (const Source& source : sources) {
        const Json plan = readJson(source);
        const std::string name = "Map_" + numberText(plan["id"].number());
        const Bytes card = mapCard(plan, Width, Height).png();
        out.ship("assets/ui2d/matching/" + name + ".png", card);
        // Decodes the card once for both cuts. `up` is the share of the surplus height that is cut
        // off at the top; the surplus width is cut equally on both sides.
        const auto middle = [whole = *Image::decode(card)](int width, int height, double scale, double up) {
            Image part(width, height);
            part.draw(whole, {{scale, 0, 0},
                              {0, scale, 0},
                              {(width - Width * scale) / 2, (height - Height * scale) * up, 1}});
            return part.png();
        };
        // The scale 360 / 384 = 0.9375 makes the height fit exactly, so `up` has no effect, and
        // 867 - 640 = 227 pixels of width are cut.
        cards.emplace_back(name, middle(640, 360, 360. / Height, .5));
        // Shows the same 640 pixels of width as the atlas picture, shrunk to 332. The scaled card
        // is about 187 high, so of the surplus 57 about 34 go at the top.
        shipTo(out)("assets/ui2d/level_up/map/" + name + ".png",
                    middle(332, 130, 332. / 640 * 360 / Height, .6));
    }
    shipAtlas("assets/ui/ExhibitionUI/map1.atf", cards, out);
}
// The ground for the minimap of a battle, one pixel per metre.
ASSETS(charts, "models/maps", ".json") {
    const Json plan = readJson(sources[0]);
    const Ground ground(plan["strokes"], {1, 1});
    constexpr int Subpixels = 2;
    constexpr vec3 Calm{.27f, .31f, .27f};  // mixed in, so that roads are fainter than the tanks' arrows
    const int width = int(plan["size"][0].number()), height = int(plan["size"][1].number());
    Texture chart(width, height);
    // Visits the subpixels row by row. With a width of 100, i = 205 is x = 5, y = 1, which belongs
    // to pixel 2 of row 0.
    for (int i = 0; i < width * height * Subpixels * Subpixels; ++i) {
        const int x = i % (width * Subpixels), y = i / (width * Subpixels);
        const vec2 at = (vec2(x, y) + .5f) / float(Subpixels) - vec2(width, height) / 2.f;
        // Each of the four samples adds a quarter, which gives their mean. The ground's x is
        // negated, so its positive side is on the left.
        chart.pixels[y / Subpixels * width + x / Subpixels] +=
            vec4(mix(Calm, vec3(ground.color({-at.x, at.y})), .5f), 1) / float(Subpixels * Subpixels);
    }
    out.ship("assets/ui2d/hud/Chart_" + sources[0].name + ".png", chart.png());
}
ASSETS(things, "models/things", ".json") { make(makeThing, sources[0], out); }
ASSETS(glows, "models/glows", ".json") { make(makeGlow, sources[0], out); }
ASSETS(noises, "models/noises", ".json") { make(makeNoise, sources[0], out); }
// The slash in the ending admits only files with exactly this name, in any subfolder.
ASSETS(patterns, "tables", "/pattern_model.json") { makePatterns(readJson(sources[0]), shipTo(out)); }

// Decals for any tank, with icons for the lists.
ASSETS(decals, "models/decals", ".xml") {
    drawPictures(sources[0], [&](const std::string& name, const Bytes& png) {
        const auto image = Image::decode(png, false);
        Texture sign(image->width(), image->height());
        // Pixels are stored as blue, green, red, alpha, and are read on across rows without gaps.
        const uint8_t* from = image->pixels();
        for (vec4& pixel : sign.pixels) {
            pixel = vec4(from[2], from[1], from[0], from[3]) / 255.f;
            from += 4;
        }
        const FileSink ship = shipTo(out);
        // The .atf name keeps the drawn PNG unchanged, whereas the icon gets density 2.
        ship("assets/texture/tank/" + name + ".atf", png);
        ship("assets/ui/icon/decal/" + name + ".png", decalIcon(sign).png(true));
    });
}
