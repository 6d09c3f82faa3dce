#include <map>
#include <sstream>

#include <cairo.h>
#include <hb.h>
#include <numbers>
#include <random>

#include "Goods.h"
#include "Pictures.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Image.h"

// Draws pictures from building blocks in the game's style:
//
//     <pictures>
//         <picture name="rank/medal" width="48" height="48">
//             <plate cut="8" ink="gun1"/>
//             <icon name="medal" ink="gold" size="40"/>
//         </picture>
//     </pictures>
//
// Lengths are layout units; blocks without a position are centred. `each="0 1 plus:+"` draws a picture for
// each word: the part before the colon replaces {} in the picture's name, the part after it in the blocks.
// `sizes="Small_:20 :26"` draws the picture in several heights; the part before the colon replaces * in the
// name. `density` is the number of pixels per unit, and cloth="true" makes all pictures look like cloth.
// `<good name="diamond"/>` inserts a rendered model from Goods.cpp or Packs.cpp, and `<sign on="medallion"
// name="star"/>` an icon as a solid piece that lies on the good.

namespace {

using Xml = XmlElement;

// The colours that have names; others are written as six hexadecimal digits.
const std::map<std::string_view, uint32_t> Inks{
    {"night", 0x0B0E10}, {"gun0", 0x14191C},   {"gun1", 0x1F272B},   {"gun2", 0x344046},  {"gun3", 0x4B5A61},
    {"edge", 0xB9C2BC},  {"signal", 0xF07D1A}, {"ember", 0xA34A0C},  {"alarm", 0xB3261A}, {"wine", 0x5E120C},
    {"khaki", 0xC2B280}, {"sand", 0xD0CABD},   {"white", 0xEAE8D6},  {"dark", 0x1E1E14},  {"grey", 0x87867D},
    {"green", 0xA3D119}, {"olive", 0x37421C},  {"red", 0xD10700},    {"rust", 0xBF6713},  {"gold", 0xFFC000},
    {"sky", 0x75D3F5},   {"blue", 0x00B4FF},   {"violet", 0x9E59D9}, {"elite", 0xF3B807}};

std::vector<std::string> words(const std::string& text) {
    std::istringstream in(text);
    std::vector<std::string> words;
    for (std::string word; in >> word;) words.push_back(word);
    return words;
}
// Splits a word such as "plus:+" at the colon. A word without a colon stands for both halves.
std::pair<std::string, std::string> splitAtColon(const std::string& word) {
    const size_t colon = word.find(':');
    return colon == std::string::npos ? std::pair(word, word)
                                      : std::pair(word.substr(0, colon), word.substr(colon + 1));
}
void replaceAll(std::string& text, std::string_view what, const std::string& by) {
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
        text.replace(at, what.size(), by);
}

class FontFile {
public:
    explicit FontFile(const char* file) {
        hb_blob_t* blob = hb_blob_create_from_file_or_fail(file);
        if (!blob) throw Error(std::string("cannot open ") + file);
        hb_face_t* face = hb_face_create(blob, 0);
        _font = hb_font_create(face);
        _units = hb_face_get_upem(face);
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }
    ~FontFile() { hb_font_destroy(_font); }
    FontFile(const FontFile&) = delete;

    uint32_t named(const std::string& name) const {
        hb_codepoint_t glyph;
        if (!hb_font_get_glyph_from_name(_font, name.c_str(), -1, &glyph))
            throw Error("no icon named " + name + "; assets/README.md tells where their names are");
        return glyph;
    }
    // Adds the outline of a glyph to the path, at the current origin and with a font size of 1.
    void outline(cairo_t* canvas, uint32_t glyph) const {
        static hb_draw_funcs_t* const pen = makePen();
        cairo_save(canvas);
        cairo_scale(canvas, 1 / _units, -1 / _units);
        hb_font_get_glyph_shape(_font, glyph, pen, canvas);
        cairo_restore(canvas);
    }
    // Adds the outlines of a text to the path; returns the text's width.
    double outline(cairo_t* canvas, const std::string& text, double tracking) const {
        hb_buffer_t* buffer = hb_buffer_create();
        hb_buffer_add_utf8(buffer, text.c_str(), -1, 0, -1);
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(_font, buffer, nullptr, 0);
        unsigned count;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
        double x = 0;
        for (unsigned i = 0; i < count; ++i) {
            cairo_save(canvas);
            cairo_translate(canvas, x, 0);
            outline(canvas, glyphs[i].codepoint);
            cairo_restore(canvas);
            x += places[i].x_advance / _units + tracking;
        }
        hb_buffer_destroy(buffer);
        return x;
    }

private:
    static hb_draw_funcs_t* makePen() {
        static const auto canvas = [](void* data) { return static_cast<cairo_t*>(data); };
        hb_draw_funcs_t* pen = hb_draw_funcs_create();
        hb_draw_funcs_set_move_to_func(
            pen, [](auto, void* data, auto, float x, float y, void*) { cairo_move_to(canvas(data), x, y); },
            nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(
            pen, [](auto, void* data, auto, float x, float y, void*) { cairo_line_to(canvas(data), x, y); },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            pen,
            [](auto, void* data, auto, float x1, float y1, float x2, float y2, float x, float y, void*) {
                cairo_curve_to(canvas(data), x1, y1, x2, y2, x, y);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_close_path_func(
            pen, [](auto, void* data, auto, void*) { cairo_close_path(canvas(data)); }, nullptr, nullptr);
        return pen;
    }
    hb_font_t* _font;
    double _units;
};

const FontFile& icons() {
    static const FontFile file(
        "/usr/share/fonts/truetype/materialdesignicons-webfont/materialdesignicons-webfont.ttf");
    return file;
}
const FontFile& capitals() {
    static const FontFile file("/usr/share/fonts/opentype/bebas-neue/BebasNeue-Bold.otf");
    return file;
}

// Icons that the icon font lacks, as polygons around the centre of a box of 24 x 24.
const std::map<std::string, std::vector<std::string>> OwnIcons{
    {"tank",
     {"-5,2.6 -10.5,2.6 -10.5,10 -6.5,10", "5,2.6 10.5,2.6 10.5,10 6.5,10",
      "-10,1.2 -7,-3 7,-3 10,1.2 4,5 -4,5", "-6.5,-4.2 -4,-9.5 4,-9.5 6.5,-4.2"}},
    {"shell",
     {"-4.5,11.5 4.5,11.5 4.5,9 -4.5,9", "-4,7.8 4,7.8 4,-2.6 -4,-2.6",
      "-4,-3.8 -3.4,-7 -2.2,-9.8 0,-12 2.2,-9.8 3.4,-7 4,-3.8"}},
    {"mine", {"-12,8 12,8 12,10 -12,10", "-10,6.6 10,6.6 7.5,.6 -7.5,.6", "-4.5,-.8 4.5,-.8 3,-4 -3,-4"}},
    {"space", {"-11,-3 -9,-3 -9,1 9,1 9,-3 11,-3 11,3 -11,3"}}};

// Lists for the attribute `each` that several pictures use: each="skills" stands for the whole list of this
// name.
const std::map<std::string, std::string> Lists{
    {"skills",
     "1:target 2:fire 3:ruler 4:map-marker-radius 5:wifi-off 6:water 7:link-variant 8:wrench "
     "9:layers 10:reload 11:fan 12:hospital 13:white-balance-sunny 14:mine 15:rocket "
     "16:shield 17:bullseye 18:weather-windy 19:pulse 20:airplane 21:timer-sand"}};

class Brush {
public:
    Brush(cairo_t* canvas, double width, double height) : _canvas(canvas), _width(width), _height(height) {}

    void draw(const Xml& parent) {
        using Draw = void (Brush::*)(const Xml&);
        static const std::map<std::string_view, Draw> blocks{
            {"rect", &Brush::rect},     {"plate", &Brush::plate}, {"button", &Brush::button},
            {"disc", &Brush::disc},     {"poly", &Brush::poly},   {"stripes", &Brush::stripes},
            {"icon", &Brush::icon},     {"text", &Brush::text},   {"group", &Brush::group},
            {"glow", &Brush::glow},     {"rays", &Brush::rays},   {"beam", &Brush::beam},
            {"veil", &Brush::veil},     {"good", &Brush::good},   {"sign", &Brush::sign},
            {"studio", &Brush::studio}, {"bezel", &Brush::bezel}};
        for (const Xml& block : parent.children()) {
            const auto found = blocks.find(block.name());
            if (found == blocks.end()) throw Error(std::string("no block is named ") + block.name());
            (this->*found->second)(block);
        }
    }

    // Makes the picture look like cloth: adds light and shade on its folds, and a dark hem.
    void drape() {
        cairo_set_operator(_canvas, CAIRO_OPERATOR_ATOP);
        constexpr int Steps = 48;
        for (const double side : {0., 1.}) {  // light, then shade
            cairo_pattern_t* folds = cairo_pattern_create_linear(0, 0, _width, .2 * _height);
            for (int i = 0; i <= Steps; ++i) {
                const double at = double(i) / Steps,
                             light = std::sin(2 * std::numbers::pi * (1.6 * at + .08));
                cairo_pattern_add_color_stop_rgba(folds, at, 1 - side, 1 - side, 1 - side,
                                                  std::max(0., side ? -.24 * light : .24 * light));
            }
            cairo_set_source(_canvas, folds);
            cairo_pattern_destroy(folds);
            cairo_paint(_canvas);
        }
        cairo_rectangle(_canvas, 0, 0, _width, _height);
        ink("night", .55);
        cairo_set_line_width(_canvas, _height / 16);
        cairo_stroke(_canvas);
        cairo_set_operator(_canvas, CAIRO_OPERATOR_OVER);
    }

    // Returns the width of a text. If a picture has no width, it gets that of its text.
    static double textWidth(const Xml& block) {
        cairo_surface_t* surface = cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr);
        cairo_t* canvas = cairo_create(surface);
        cairo_surface_destroy(surface);
        const double width = capitals().outline(canvas, block.attribute("value").value(), Tracking);
        cairo_destroy(canvas);
        return width * block.attribute("size").as_double();
    }

private:
    static constexpr double Tracking = 0.025;

    struct Area {
        double x, y, width, height;
    };
    Area area(const Xml& block) const {
        return {block.attribute("x").as_double(), block.attribute("y").as_double(),
                block.attribute("width").as_double(_width), block.attribute("height").as_double(_height)};
    }
    static uint32_t rgb(const std::string& name) {
        const auto named = Inks.find(name);
        return named != Inks.end() ? named->second : uint32_t(std::stoul(name, nullptr, 16));
    }
    void ink(const std::string& name, double alpha) {
        const uint32_t colour = rgb(name);
        cairo_set_source_rgba(_canvas, (colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0,
                              (colour & 255) / 255.0, alpha);
    }
    // Fills the path, or strokes it with the width `line`. `outline` is the width of an outline on each side,
    // which is drawn first.
    void paint(const Xml& block) {
        const double alpha = block.attribute("alpha").as_double(1);
        cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
        if (const double outline = block.attribute("outline").as_double()) {
            ink(block.attribute("outlineInk").as_string("night"), alpha);
            cairo_set_line_width(_canvas, 2 * outline);
            cairo_stroke_preserve(_canvas);
        }
        ink(block.attribute("ink").as_string("white"), alpha);
        if (const double line = block.attribute("line").as_double()) {
            cairo_set_line_width(_canvas, line);
            cairo_stroke(_canvas);
        } else {
            cairo_fill(_canvas);
        }
    }

    // Draws a rectangle. With `fade`, it fades out to the right, beginning at this fraction of its width.
    // With `ends`, it fades out at its left and right ends, over this many units.
    void rect(const Xml& block) {
        const Area a = area(block);
        cairo_rectangle(_canvas, a.x, a.y, a.width, a.height);
        const double fade = block.attribute("fade").as_double(),
                     ends = block.attribute("ends").as_double() / a.width;
        if (!fade && !ends) return paint(block);
        const uint32_t colour = rgb(block.attribute("ink").as_string("white"));
        cairo_pattern_t* pattern = cairo_pattern_create_linear(a.x, 0, a.x + a.width, 0);
        const auto stop = [&](double at, double part) {
            cairo_pattern_add_color_stop_rgba(pattern, at, (colour >> 16) / 255.0,
                                              (colour >> 8 & 255) / 255.0, (colour & 255) / 255.0,
                                              part * block.attribute("alpha").as_double(1));
        };
        if (fade) stop(fade, 1), stop(1, 0);
        // Begins and ends softly, since an abrupt change would be visible as an edge.
        constexpr std::pair<double, double> Soft[] = {{0, 0}, {0.25, 0.16}, {0.5, 0.5}, {0.75, 0.84}, {1, 1}};
        for (const auto& [at, part] : Soft) {
            if (ends) stop(at * ends, part), stop(1 - at * ends, part);
        }
        cairo_set_source(_canvas, pattern);
        cairo_pattern_destroy(pattern);
        cairo_fill(_canvas);
    }
    // Draws stripes side by side if `upright`, otherwise one below the other. An ink that is named twice
    // gives a wider stripe.
    void stripes(const Xml& block) {
        const Area a = area(block);
        const auto inks = words(block.attribute("inks").value());
        const bool upright = block.attribute("upright").as_bool();
        const double width = upright ? a.width / double(inks.size()) : a.width;
        const double height = upright ? a.height : a.height / double(inks.size());
        cairo_set_antialias(_canvas, CAIRO_ANTIALIAS_NONE);  // avoids seams between the stripes
        for (size_t i = 0; i < inks.size(); ++i) {
            cairo_rectangle(_canvas, a.x + (upright ? width * double(i) : 0),
                            a.y + (upright ? 0 : height * double(i)), width, height);
            ink(inks[i], 1);
            cairo_fill(_canvas);
        }
        cairo_set_antialias(_canvas, CAIRO_ANTIALIAS_DEFAULT);
    }
    void cutRect(const Area& a, const std::vector<double>& cut) {
        const double right = a.x + a.width, bottom = a.y + a.height;
        cairo_new_path(_canvas);
        cairo_move_to(_canvas, a.x + cut[0], a.y);
        cairo_line_to(_canvas, right - cut[1], a.y);
        cairo_line_to(_canvas, right, a.y + cut[1]);
        cairo_line_to(_canvas, right, bottom - cut[2]);
        cairo_line_to(_canvas, right - cut[2], bottom);
        cairo_line_to(_canvas, a.x + cut[3], bottom);
        cairo_line_to(_canvas, a.x, bottom - cut[3]);
        cairo_line_to(_canvas, a.x, a.y + cut[0]);
        cairo_close_path(_canvas);
    }
    // Returns the cuts of the corners, clockwise from the top left. A single number applies to all.
    static std::vector<double> cuts(const Xml& block, const char* normal) {
        std::vector<double> cut;
        for (const std::string& word : words(block.attribute("cut").as_string(normal)))
            cut.push_back(std::stod(word));
        if (cut.size() == 1) cut.resize(4, cut[0]);
        if (cut.size() != 4) throw Error("`cut` takes one number or four");
        return cut;
    }
    // Draws a surface. `light` is the strength of light from above: the upper edge gets brighter, the lower
    // part darker.
    void surface(const Area& a, const std::vector<double>& cut, const std::string& fill, double alpha,
                 const std::string& edgeInk, double edge, double line = 1, double light = 0) {
        cutRect(a, cut);
        ink(fill, alpha);
        cairo_fill_preserve(_canvas);
        if (light) {
            cairo_pattern_t* fall = cairo_pattern_create_linear(0, a.y, 0, a.y + a.height);
            cairo_pattern_add_color_stop_rgba(fall, 0, 1, 1, 1, light * alpha);
            cairo_pattern_add_color_stop_rgba(fall, .55, 1, 1, 1, 0);
            cairo_pattern_add_color_stop_rgba(fall, .55, 0, 0, 0, 0);
            cairo_pattern_add_color_stop_rgba(fall, 1, 0, 0, 0, .7 * light * alpha);
            cairo_set_source(_canvas, fall);
            cairo_pattern_destroy(fall);
            cairo_fill_preserve(_canvas);
        }
        if (!edge) return cairo_new_path(_canvas);
        ink(edgeInk, edge);
        cairo_set_line_width(_canvas, line);
        cutRect({a.x + line / 2, a.y + line / 2, a.width - line, a.height - line}, cut);
        cairo_stroke(_canvas);
        cairo_move_to(_canvas, a.x + cut[0], a.y + line / 2);
        cairo_line_to(_canvas, a.x + a.width - cut[1], a.y + line / 2);
        cairo_stroke(_canvas);
    }
    // The game's standard surface: flat, with a thin light edge that is brighter at the top.
    void plate(const Xml& block) {
        surface(area(block), cuts(block, "0"), block.attribute("ink").as_string("gun0"),
                block.attribute("alpha").as_double(1), block.attribute("edgeInk").as_string("edge"),
                block.attribute("edge").as_double(0.3), block.attribute("line").as_double(1),
                block.attribute("light").as_double());
    }
    // A button with a darker edge below it, the `lip`. It sinks when pressed, and loses the lip and its
    // colour when disabled.
    void button(const Xml& block) {
        static const std::map<std::string, std::pair<const char*, const char*>> kinds{
            {"main", {"signal", "ember"}}, {"quiet", {"gun2", "night"}}, {"danger", {"alarm", "wine"}}};
        const auto& [face, lip] = kinds.at(block.attribute("kind").as_string("main"));
        const std::string state = block.attribute("state").value();
        const double depth = block.attribute("lip").as_double(4),
                     light = block.attribute("light").as_double();
        const auto cut = cuts(block, "8 0 8 0");
        Area a = area(block);
        a.height -= depth;
        const Area low{a.x, a.y + depth, a.width, a.height};
        if (state == "pressed") {
            surface(low, cut, face, 1, "white", 0.35);
            cutRect(low, cut);
            ink("night", 0.28);
            cairo_fill(_canvas);
        } else if (state == "disabled") {
            surface(a, cut, "gun1", 1, "white", 0.1);
        } else {
            surface(low, cut, lip, 1, "white", 0);
            surface(a, cut, face, 1, "white", light ? 0.7 : 0.35, 1, light);
        }
    }
    // Draws a disc, or the sector between `from` and `to`, which are fractions of a full turn, clockwise from
    // the top.
    void disc(const Xml& block) {
        const auto angle = [&](const char* name, double normal) {
            return (block.attribute(name).as_double(normal) - 0.25) * 2 * std::numbers::pi;
        };
        cairo_new_path(_canvas);
        cairo_arc(
            _canvas, block.attribute("x").as_double(_width / 2), block.attribute("y").as_double(_height / 2),
            block.attribute("r").as_double(std::min(_width, _height) / 2), angle("from", 0), angle("to", 1));
        paint(block);
    }
    // A steel ring around glass, lit from the upper left and a little by light from the ground.
    void bezel(const Xml& block) {
        const double outer = block.attribute("r").as_double(std::min(_width, _height) / 2) - 1,
                     line = block.attribute("line").as_double(0.14 * outer), r = outer - line / 2;
        const double x = block.attribute("x").as_double(_width / 2),
                     y = block.attribute("y").as_double(_height / 2), reach = 0.7 * outer;
        cairo_pattern_t* steel = cairo_pattern_create_linear(x - reach, y - reach, x + reach, y + reach);
        for (const auto& [at, name] :
             {std::pair(0., "white"), {0.3, "edge"}, {0.5, "gun3"}, {0.8, "gun2"}, {1., "gun3"}}) {
            const uint32_t colour = rgb(name);
            cairo_pattern_add_color_stop_rgb(steel, at, (colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0,
                                             (colour & 255) / 255.0);
        }
        cairo_new_path(_canvas);
        cairo_arc(_canvas, x, y, r, 0, 2 * std::numbers::pi);
        ink("night", 1);
        cairo_set_line_width(_canvas, line + 2);
        cairo_stroke_preserve(_canvas);
        cairo_set_source(_canvas, steel);
        cairo_pattern_destroy(steel);
        cairo_set_line_width(_canvas, line);
        cairo_stroke(_canvas);
    }
    // Draws light that fades towards the rim: a whole disc, or `rays` sectors with gaps between them.
    // `spread` is the share of the disc that the sectors fill. `flat` is the ratio of height to width.
    void glow(const Xml& block) {
        const double flat = block.attribute("flat").as_double(1);
        const double x = block.attribute("x").as_double(_width / 2),
                     y = block.attribute("y").as_double(_height / 2);
        const double r = block.attribute("r").as_double(std::min(_width, _height) / 2);
        const int rays = block.attribute("rays").as_int(1);
        const double share = 2 * std::numbers::pi / rays, spread = block.attribute("spread").as_double(1);
        cairo_save(_canvas);
        cairo_translate(_canvas, 0, y * (1 - flat));
        cairo_scale(_canvas, 1, flat);
        cairo_new_path(_canvas);
        for (int i = 0; i < rays; ++i) {
            cairo_move_to(_canvas, x, y);
            cairo_arc(_canvas, x, y, r, share * (i - spread / 2), share * (i + spread / 2));
            cairo_close_path(_canvas);
        }
        inkRound(block, "white", x, y, r, {{0, 1}, {0.35, 0.55}, {0.7, 0.16}, {1, 0}});
        cairo_fill(_canvas);
        cairo_restore(_canvas);
    }
    // Light that breaks out around a thing: `count` soft rays of different width and length, which depend on
    // `seed`. `above` shows only the upper half, for a thing that stands on a floor.
    void rays(const Xml& block) {
        struct Ray {
            double turn, width, length, strength;
        };
        const int count = block.attribute("count").as_int(14);
        std::minstd_rand dice(block.attribute("seed").as_uint(1) * 7919 + 1);
        const auto roll = [&](double low, double high) {
            return low + (high - low) * double(dice() % 4096) / 4096;
        };
        const double share = 2 * std::numbers::pi / count, spread = block.attribute("spread").as_double(1);
        std::vector<Ray> rays;
        for (int i = 0; i < count; ++i)
            rays.push_back(
                {share * (i + roll(-.3, .3)), share * spread * roll(.12, .42), roll(.6, 1), roll(.35, 1)});

        const double r = block.attribute("r").as_double(std::min(_width, _height) / 2);
        const double x = block.attribute("x").as_double(_width / 2),
                     y = block.attribute("y").as_double(_height / 2);
        const bool above = block.attribute("above").as_bool();
        light(block, {x - r, y - r, 2 * r, 2 * r}, [&](double across, double down) {
            const double dx = across - r, dy = down - r, off = std::hypot(dx, dy) / r;
            const double open = above ? std::clamp(.5 - 4 * dy / r, 0., 1.) : 1;
            const double turn = std::atan2(dy, dx);
            double sum = 0;
            for (const Ray& ray : rays) {
                const double left = 1 - off / ray.length;
                if (left <= 0) continue;
                const double aside = std::remainder(turn - ray.turn, 2 * std::numbers::pi) / ray.width;
                sum += ray.strength * std::exp(-aside * aside) * left * std::sqrt(left);
            }
            return open * (1 - std::exp(-1.3 * sum));
        });
    }
    // A cone of light from above, `from` wide at its top and `to` at its foot, with soft sides.
    void beam(const Xml& block) {
        const Area a = area(block);
        const double from = block.attribute("from").as_double(),
                     to = block.attribute("to").as_double(a.width);
        light(block, a, [&](double across, double down) {
            const double part = down / a.height, half = std::lerp(from, to, part) / 2;
            const double soft = .25 + .75 * half, off = std::abs(across - a.width / 2);
            const double side = std::clamp((half - off) / soft, 0., 1.);
            return side * side * (3 - 2 * side) * std::min(1., part * 12) * (1 - part * part * part);
        });
    }
    // The light of a lamp on the wall behind a thing and on the floor in front of it, without a visible line
    // between them.
    void studio(const Xml& block) {
        const double wall = block.attribute("wall").as_double(.5),
                     floor = block.attribute("floor").as_double(.6);
        const auto pool = [](double across, double down) { return std::exp(-across * across - down * down); };
        light(block, area(block), [&](double x, double y) {
            const double across = 2 * x / _width - 1, down = y / _height;
            const double depth = std::clamp((down - .5) / .22, 0., 1.),
                         ground = depth * depth * (3 - 2 * depth);
            return std::lerp(wall * pool(across / .85, (down - .36) / .42),
                             floor * pool(across / .8, (down - .84) / .16) + .12 * wall, ground);
        });
    }
    // Paints light. `partAt` returns its alpha at a position, from 0 to 1. Light has no sharp edges, so one
    // pixel per layout unit is enough.
    template <class Part>
    void light(const Xml& block, const Area& a, const Part& partAt) {
        const int width = int(std::ceil(a.width)), height = int(std::ceil(a.height));
        const uint32_t colour = rgb(block.attribute("ink").as_string("white"));
        const double alpha = block.attribute("alpha").as_double(1);
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
        uint8_t* pixels = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        for (int y = 0; y < height; ++y) {
            auto* row = reinterpret_cast<uint32_t*>(pixels + size_t(y) * size_t(stride));
            for (int x = 0; x < width; ++x) {
                const double part = alpha * partAt(x + .5, y + .5);
                const auto shade = [&](int shift) {
                    return uint32_t(std::lround((colour >> shift & 255) * part)) << shift;
                };
                row[x] = uint32_t(std::lround(255 * part)) << 24 | shade(16) | shade(8) | shade(0);
            }
        }
        cairo_surface_mark_dirty(surface);
        cairo_set_source_surface(_canvas, surface, a.x, a.y);
        cairo_surface_destroy(surface);
        cairo_paint(_canvas);
    }
    // Darkens the picture around a round opening. It is darkest at the distance `r` from the centre and
    // beyond.
    void veil(const Xml& block) {
        const double r = block.attribute("r").as_double(std::min(_width, _height) / 2);
        inkRound(block, "night", block.attribute("x").as_double(_width / 2),
                 block.attribute("y").as_double(_height / 2), r,
                 {{0.35, 0}, {0.6, 0.3}, {0.82, 0.8}, {1, 1}});
        cairo_paint(_canvas);
    }
    // Sets an ink whose alpha depends on the distance from a point. `parts` are pairs of distance, as a
    // fraction of r, and alpha.
    void inkRound(const Xml& block, const char* normal, double x, double y, double r,
                  std::initializer_list<std::pair<double, double>> parts) {
        const uint32_t colour = rgb(block.attribute("ink").as_string(normal));
        cairo_pattern_t* pattern = cairo_pattern_create_radial(x, y, 0, x, y, r);
        for (const auto& [at, part] : parts)
            cairo_pattern_add_color_stop_rgba(pattern, at, (colour >> 16) / 255.0,
                                              (colour >> 8 & 255) / 255.0, (colour & 255) / 255.0,
                                              part * block.attribute("alpha").as_double(1));
        cairo_set_source(_canvas, pattern);
        cairo_pattern_destroy(pattern);
    }
    void points(const std::string& text) {
        for (const std::string& point : words(text)) {
            const size_t comma = point.find(',');
            cairo_line_to(_canvas, std::stod(point), std::stod(point.substr(comma + 1)));
        }
        cairo_close_path(_canvas);
    }
    void poly(const Xml& block) {
        cairo_new_path(_canvas);
        points(block.attribute("points").value());
        paint(block);
    }
    // Sets the path to an icon that is centred on the origin.
    void iconPath(const std::string& name, double size) {
        const auto own = OwnIcons.find(name);
        const auto shape = [&] {
            cairo_new_path(_canvas);
            if (own == OwnIcons.end()) return icons().outline(_canvas, icons().named(name));
            for (const std::string& piece : own->second) {
                cairo_new_sub_path(_canvas);
                points(piece);
            }
        };
        cairo_save(_canvas);
        const double scale = own == OwnIcons.end() ? size : size / 24;
        cairo_scale(_canvas, scale, scale);
        shape();
        if (own == OwnIcons.end()) {
            double left, top, right, bottom;
            cairo_path_extents(_canvas, &left, &top, &right, &bottom);
            cairo_translate(_canvas, -(left + right) / 2, -(top + bottom) / 2);
            shape();
        }
        cairo_restore(_canvas);
    }
    // An icon, centred on x, y.
    void icon(const Xml& block) {
        cairo_save(_canvas);
        cairo_translate(_canvas, block.attribute("x").as_double(_width / 2),
                        block.attribute("y").as_double(_height / 2));
        cairo_rotate(_canvas, block.attribute("tilt").as_double() * std::numbers::pi / 180);
        iconPath(block.attribute("name").value(),
                 block.attribute("size").as_double(std::min(_width, _height)));
        cairo_restore(_canvas);
        paint(block);
    }
    // Draws an icon as a solid piece that is `high` thick, with its front face in the middle. `on` names the
    // rendered good that it lies on; without `on`, it stands alone.
    void sign(const Xml& block) {
        const std::string on = block.attribute("on").value();
        const SignPlace place = signPlace(on.empty() ? "medallion" : on);
        const std::string name = block.attribute("name").value(),
                          colour = block.attribute("ink").as_string("khaki");
        const double size = block.attribute("size").as_double(), high = block.attribute("high").as_double(5);
        const double scale = block.attribute("scale").as_double(1);
        cairo_save(_canvas);
        cairo_translate(_canvas, block.attribute("x").as_double(_width / 2),
                        block.attribute("y").as_double(_height / 2));
        cairo_scale(_canvas, scale, scale);
        const auto layer = [&](double height, vec2 aside = vec2(0)) {
            const vec2 at = place.middle + float(height - high) * place.out + aside;
            const cairo_matrix_t flat{place.right.x, place.right.y, place.down.x, place.down.y, at.x, at.y};
            cairo_save(_canvas);
            cairo_transform(_canvas, &flat);
            iconPath(name, size);
            cairo_restore(_canvas);
        };
        const auto fill = [&](const std::string& with, double alpha) {
            ink(with, alpha);
            cairo_fill(_canvas);
        };
        if (!on.empty()) {
            for (const float far : {3.f, 2.f, 1.f}) layer(0, vec2(-far, far)), fill("night", .22);
        }
        for (double height = 0; height < high; height += .25) {
            layer(height), fill(colour, 1);
            layer(height), fill("night", .62 - .2 * height / high);
        }
        // The rim is lit, and the face lies slightly below it.
        layer(high), fill(colour, 1);
        layer(high), fill("white", .65);
        layer(high), cairo_clip(_canvas);
        layer(high, {-.7f, .7f}), fill(colour, 1);
        double left, top, right, bottom;
        cairo_clip_extents(_canvas, &left, &top, &right, &bottom);
        cairo_pattern_t* light = cairo_pattern_create_linear(right, top, left, bottom);
        cairo_pattern_add_color_stop_rgba(light, 0, 1, 1, 1, .45);
        cairo_pattern_add_color_stop_rgba(light, .5, 1, 1, 1, 0);
        cairo_pattern_add_color_stop_rgba(light, .5, 0, 0, 0, 0);
        cairo_pattern_add_color_stop_rgba(light, 1, 0, 0, 0, .3);
        layer(high, {-.7f, .7f});
        cairo_set_source(_canvas, light);
        cairo_pattern_destroy(light);
        cairo_fill(_canvas);
        cairo_restore(_canvas);
    }
    // A rendered good, centred on x, y and enlarged by `scale`. `ink` replaces the colour of golden parts. On
    // a painted scene it may have an `outline` or a soft `shadow` of the given width.
    void good(const Xml& block) {
        const auto metal = block.attribute("ink");
        const Texture& photo =
            pictureOfGood(block.attribute("name").value(), metal ? rgb(metal.value()) : GoodGold);
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, photo.width, photo.height);
        uint8_t* pixels = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        for (int y = 0; y < photo.height; ++y) {
            auto* row = reinterpret_cast<uint32_t*>(pixels + size_t(y) * stride);
            for (int x = 0; x < photo.width; ++x) {
                const vec4& pixel = photo.pixels[size_t(y) * photo.width + x];
                const auto part = [&](float value) { return uint32_t(std::lround(255 * value)); };
                row[x] = part(pixel.a) << 24 | part(pixel.r * pixel.a) << 16 | part(pixel.g * pixel.a) << 8 |
                         part(pixel.b * pixel.a);
            }
        }
        cairo_surface_mark_dirty(surface);
        const double scale = block.attribute("scale").as_double(1) / GoodDensity;
        cairo_save(_canvas);
        cairo_translate(_canvas, block.attribute("x").as_double(_width / 2),
                        block.attribute("y").as_double(_height / 2));
        cairo_scale(_canvas, scale, scale);
        if (const double outline = block.attribute("outline").as_double() / scale) {
            ink("night", 1);
            for (double turn = 0; turn < 6.3; turn += .4)
                cairo_mask_surface(_canvas, surface, outline * std::cos(turn) - photo.width / 2.,
                                   outline * std::sin(turn) - photo.height / 2.);
        }
        if (const double shadow = block.attribute("shadow").as_double() / scale) {
            ink("night", .045);
            for (double far = .2 * shadow; far < 1.1 * shadow; far += .2 * shadow) {
                for (double turn = 0; turn < 6.2; turn += .4)
                    cairo_mask_surface(_canvas, surface, far * std::cos(turn) - photo.width / 2.,
                                       far * (std::sin(turn) + .3) - photo.height / 2.);
            }
        }
        cairo_set_source_surface(_canvas, surface, -photo.width / 2., -photo.height / 2.);
        cairo_surface_destroy(surface);
        cairo_pattern_set_filter(cairo_get_source(_canvas), CAIRO_FILTER_GOOD);
        cairo_paint_with_alpha(_canvas, block.attribute("alpha").as_double(1));
        cairo_restore(_canvas);
    }
    // Draws a text whose capitals are centred vertically on y. It begins at x if `align` is 0, is centred
    // there if it is 0.5, and ends there if it is 1.
    void text(const Xml& block) {
        const double size = block.attribute("size").as_double(20);
        const double align = block.attribute("align").as_double(0.5);
        cairo_save(_canvas);
        cairo_new_path(_canvas);
        cairo_translate(_canvas, block.attribute("x").as_double(_width * align) - textWidth(block) * align,
                        block.attribute("y").as_double(_height / 2) + size * 0.35);
        cairo_scale(_canvas, size, size);
        capitals().outline(_canvas, block.attribute("value").value(), Tracking);
        cairo_restore(_canvas);
        paint(block);
    }
    void group(const Xml& block) {
        cairo_save(_canvas);
        cairo_translate(_canvas, block.attribute("x").as_double(), block.attribute("y").as_double());
        cairo_rotate(_canvas, block.attribute("tilt").as_double() * std::numbers::pi / 180);
        const double scale = block.attribute("scale").as_double(1);
        cairo_scale(_canvas, scale, scale);
        draw(block);
        cairo_restore(_canvas);
    }

    cairo_t* _canvas;
    double _width, _height;
};

void drawPicture(const Xml& picture, int density, const std::function<void(std::string, Bytes)>& ship) {
    double width = picture.attribute("width").as_double();
    const double height = picture.attribute("height").as_double();
    if (!width) width = std::ceil(Brush::textWidth(picture.child("text"))) + 2;
    const std::string sizes = picture.attribute("sizes").as_string(":0");
    for (const std::string& size : words(sizes)) {
        const auto [mark, tall] = splitAtColon(size);
        const double scale = density * (std::stod(tall) ? std::stod(tall) / height : 1);
        Image image(int(std::lround(width * scale)), int(std::lround(height * scale)));
        image.setDensity(density);
        image.paint([&](cairo_t* canvas) {
            cairo_scale(canvas, image.width() / width, image.height() / height);
            Brush brush(canvas, width, height);
            brush.draw(picture);
            if (picture.parent().attribute("cloth").as_bool()) brush.drape();
        });
        std::string name = picture.attribute("name").value();
        replaceAll(name, "*", mark);
        ship(name, image.png());
    }
}

void fill(Xml block, const std::string& value) {
    for (pugi::xml_attribute attribute : block.attributes()) {
        std::string text = attribute.value();
        replaceAll(text, "{}", value);
        attribute.set_value(text.c_str());
    }
    for (const Xml& child : block.children()) fill(child, value);
}

}  // namespace

void drawPictures(const Source& source, const std::function<void(std::string, Bytes)>& ship) {
    const XmlDocument document = parseXml(source.text);
    const Xml root = document.child("pictures");
    const int density = root.attribute("density").as_int(1);
    for (const Xml& picture : root.children("picture")) {
        std::string each = picture.attribute("each").value();
        if (const auto list = Lists.find(each); list != Lists.end()) each = list->second;
        if (each.empty()) drawPicture(picture, density, ship);
        for (const std::string& word : words(each)) {
            const auto [name, value] = splitAtColon(word);
            std::string place = picture.attribute("name").value();
            replaceAll(place, "{}", name);
            XmlDocument copy;
            Xml one = copy.append_copy(picture);
            one.attribute("name").set_value(place.c_str());
            fill(one, value);
            drawPicture(one, density, ship);
        }
    }
}

// Pictures that screens load by path. A description in a subfolder of assets/pictures/ makes pictures for the
// subfolder of the same name in the application's assets/.
ASSETS(pictures, "pictures", ".xml") {
    const std::string& name = sources[0].name;
    const std::string folder = name.substr(0, name.rfind('/') + 1);
    drawPictures(sources[0], [&](const std::string& picture, const Bytes& png) {
        out.ship("assets/" + folder + picture + ".png", png);
    });
}
ASSETS(drawings, "pictures", ".png") {
    out.ship("assets/" + sources[0].name + ".png", span(sources[0].text));
}

// Pictures that are installed with the client and never downloaded.
ASSETS(images, "images", ".xml") {
    drawPictures(sources[0], [&](const std::string& picture, const Bytes& png) {
        out.shipPlain("images/" + picture + ".png", png);
    });
}
