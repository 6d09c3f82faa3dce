#include <algorithm>
#include <cstdio>

#include <cairo.h>
#include <jpeglib.h>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/worldmap/Painting.h"

// Makes the land war's map. Its painting and the outlines of its zones and lands come from one recipe, so
// that borders follow the visible rivers and ridges. Positions are pixels of the painting, which has 3788 x
// 2048; a line is a list of x and y in turn.
//
//     {"seed": 7, "compass": [1150, 600], "ships": [900, 700, 980, 1400], "fires": [1800, 1200],
//      "shores": [[1130, 1230, 1230, 1290, ...]],
//      "lakes": [{"line": [1900, 800, 1940, 860], "width": 14}],
//      "mountains": [{"line": [2300, 600, 2500, 900], "width": 90, "strength": 1}], "moors": [...],
//      "zones": {"WEST": {"SALTMERE": [1300, 900, 1]}}, "views": {"Coast": [1000, 480, 1400, 400]},
//      "scene": [500, 260], "owned": {"view": "Coast", "lands": ["SALTMERE"], "colours": ["55891F"]}}
//
// Rivers, woods, fields and roads are generated. A land such as "SALTMERE" has the point from which it grows,
// and its size from 1 to 3; its name is that in the table land_info. A view is a part of the painting for
// other screens: left, top, width and height. "scene" is the upper left corner of the background for the
// war's other pages. "owned" gives overlays for a view that show the lands of a legion, one in each colour
// that a legion may choose.

namespace {

using namespace worldmap;

// When the map is zoomed in, the client puts the origin of the outlines at this place in the painting. One
// unit of the outlines is then as long as `Unit` pixels of the painting.
constexpr vec2 Origin{802, 256};
constexpr float Unit = 24.2f;

std::string svgOf(const Realm& realm) {
    std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\">\n";
    for (const auto* outlines : {&realm.zones, &realm.lands}) {
        for (const Realm::Outline& outline : *outlines) {
            svg += "<polygon id=\"" + outline.id + "\" points=\"";
            for (const vec2 pixel : outline.line) {
                const vec2 p = (pixel - Origin) / Unit;
                if (p.x < 0 || p.y < 0)
                    throw Error(outline.id + " reaches beyond the origin of the outlines");
                char pair[32];
                std::snprintf(pair, sizeof pair, "%.3f,%.3f ", p.x, p.y);
                svg += pair;
            }
            svg += "\"/>\n";
        }
    }
    return svg + "</svg>\n";
}

// Returns the rows of pixels of a part of the painting.
std::vector<const uint32_t*> rowsOf(const Pixels& painting, int stride, int left, int top, int height) {
    std::vector<const uint32_t*> rows;
    for (int y = top; y < top + height; ++y) rows.push_back(&painting[size_t(y) * stride + left]);
    return rows;
}

Bytes jpegOf(const std::vector<const uint32_t*>& rows, int width) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* file = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &file, &size);
    jpeg.image_width = width;
    jpeg.image_height = JDIMENSION(rows.size());
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 90, TRUE);
    // No chroma subsampling, so that thin rivers keep their colour.
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1;
    jpeg_start_compress(&jpeg, TRUE);
    for (const uint32_t* pixels : rows) {
        auto row = reinterpret_cast<JSAMPROW>(const_cast<uint32_t*>(pixels));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    Bytes bytes(file, file + size);
    jpeg_destroy_compress(&jpeg);
    std::free(file);
    return bytes;
}

// Ships the lands at a larger scale, in tiles. The upper half of each tile is the painting. The lower half is
// a mask that says how much the painting covers the colours of the lands' owners.
void shipTiles(const std::string& name, Painting& painting, Output& out) {
    constexpr Cutting Lands{1024, 384, 2048, 1280, 2};
    constexpr int Side = 512, Stride = Lands.width * Lands.scale;
    const Pixels colours = painting.paint(Lands), uncoloured = painting.paintUncoloured(Lands);
    for (int y = 0; y < Lands.height * Lands.scale; y += Side) {
        for (int x = 0; x < Stride; x += Side) {
            auto rows = rowsOf(colours, Stride, x, y, Side);
            std::ranges::copy(rowsOf(uncoloured, Stride, x, y, Side), std::back_inserter(rows));
            out.shipPlain("assets/ui2d/map/" + name + "_" + std::to_string(x / Side) + "_" +
                              std::to_string(y / Side) + ".jpg",
                          jpegOf(rows, Side));
        }
    }
}

// Returns a background of the same size as the other scenes, darkened so that pages in front of it are
// readable.
Image sceneOf(const Pixels& whole, int left, int top) {
    constexpr int SceneWidth = 1480, SceneHeight = 800;
    if (left < 0 || top < 0 || left + 2 * SceneWidth > Width || top + 2 * SceneHeight > Height)
        throw Error("the scene reaches beyond the painting");
    Image cutting(2 * SceneWidth, 2 * SceneHeight);
    auto* to = reinterpret_cast<uint32_t*>(cutting.edit());
    for (const uint32_t* row : rowsOf(whole, Width, left, top, cutting.height()))
        to = std::copy_n(row, cutting.width(), to);
    Image scene = cutting.scaled(SceneWidth, SceneHeight, true);
    scene.paint([](cairo_t* canvas) {
        cairo_set_source_rgba(canvas, 0.045, 0.06, 0.075, 0.42);
        cairo_paint(canvas);
    });
    return scene;
}

void shipOwned(const Json& plan, const Realm& realm, Output& out) {
    const Json &owned = plan["owned"], &view = plan["views"][owned["view"].text()];
    std::vector<Line> lands;
    for (const Json& name : owned["lands"].array()) {
        const auto land = std::ranges::find(realm.lands, name.text(), &Realm::Outline::id);
        if (land == realm.lands.end()) throw Error("the world map has no land " + name.text());
        lands.push_back(land->line);
    }
    for (size_t i = 0; i < owned["colours"].array().size(); ++i) {
        const auto colour = std::stoul(owned["colours"][i].text(), nullptr, 16);
        Image picture(int(view[2].number()), int(view[3].number()));
        picture.paint([&](cairo_t* canvas) {
            cairo_translate(canvas, -view[0].number(), -view[1].number());
            cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
            const auto ink = [&](unsigned long rgb, double alpha) {
                cairo_set_source_rgba(canvas, double(rgb >> 16) / 255, double(rgb >> 8 & 255) / 255,
                                      double(rgb & 255) / 255, alpha);
            };
            const auto trace = [&] {
                for (const Line& land : lands) {
                    cairo_new_sub_path(canvas);
                    for (const vec2 p : land) cairo_line_to(canvas, p.x, p.y);
                    cairo_close_path(canvas);
                }
            };
            trace(), ink(colour, 0.5), cairo_fill(canvas);
            trace(), ink(colour, 1), cairo_set_line_width(canvas, 9), cairo_stroke(canvas);
            trace(), ink(0xEAE8D6, 1), cairo_set_line_width(canvas, 1.5), cairo_stroke(canvas);
        });
        out.ship("assets/ui2d/legion/landicon/Map_" + std::to_string(i + 1) + ".png", picture.png());
    }
}

}  // namespace

ASSETS(worldmaps, "worldmaps", ".json") {
    const std::string& name = sources[0].name;
    const Json plan = readJson(sources[0]);
    const Recipe recipe(plan);
    const Terrain terrain(recipe);
    const Realm realm(recipe, terrain);
    out.ship("assets/ui/svg/" + name + ".svg", span(svgOf(realm)));

    Painting painting(recipe, terrain, realm);
    const Pixels whole = painting.paint({0, 0, Width, Height});
    int left = 0;
    // Ships the painting in three pieces, since the weakest GPUs allow no texture wider than 2048 pixels.
    for (const auto& [suffix, width] : {std::pair("_Left", 868), {"", 2048}, {"_Right", 872}}) {
        out.shipPlain("assets/ui2d/map/" + name + suffix + ".jpg",
                      jpegOf(rowsOf(whole, Width, left, 0, Height), width));
        left += width;
    }
    shipTiles(name, painting, out);
    const Json& corner = plan["scene"];
    out.ship("assets/ui2d/scene/War.png",
             sceneOf(whole, int(corner[0].number()), int(corner[1].number())).png());
    shipOwned(plan, realm, out);
    for (const auto& [view, area] : plan["views"].object()) {
        const auto at = [&sides = area](size_t i) { return int(sides[i].number()); };
        if (at(0) < 0 || at(1) < 0 || at(0) + at(2) > Width || at(1) + at(3) > Height)
            throw Error("the view " + view + " reaches beyond the painting");
        const auto picture = Image::decode(jpegOf(rowsOf(whole, Width, at(0), at(1), at(3)), at(2)));
        out.ship("assets/ui2d/map/" + view + ".png", picture->png());
    }
}
