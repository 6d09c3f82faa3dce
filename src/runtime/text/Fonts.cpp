#include "runtime/text/Fonts.h"

#include <cairo.h>
#include <hb.h>

#include "runtime/base/Error.h"
#include "runtime/system/Files.h"

namespace {

constinit const Face Capitals("BebasNeue-Bold.otf", 0, {.rise = 0.003, .tracking = 0.025});
constinit const Face Reading("RobotoCondensed-Medium.ttf", 0, {.rise = -0.002});
constinit const Face Korean("NanumSquareB.ttf", 0, {.rise = 0.032});
constinit const Face Japanese("MTLmr3m.ttf", 0, {.rise = -0.026, .bolder = 0.025});
constexpr Face eastern(unsigned index) {
    return {"NotoSansCJK-Regular.ttc", index, {.rise = -0.026, .bolder = 0.025}};
}
constinit const Face Chinese = eastern(2);  // the fallback for characters that the other faces lack
// Chinese characters as they are written in Japan and in Taiwan.
constinit const Face Kanji = eastern(0), Taiwanese = eastern(3);

constinit const Face Signs("Symbola_hint.ttf", 0, {.bolder = 0.025});  // emoji and other symbols

using Raised = FontFamily::Raised;
// Each row has a font's name, the face for characters that the Latin faces lack, the descent, and when a text
// view moves the text up a little. Unknown names use the first row.
constexpr FontFamily Families[]{
    {"AlternateGothic2 BT CFF", nullptr, 0.2, Raised::Never},
    {"ALTERNAN CFF", nullptr, 0.2, Raised::Always},
    {"Qnix CFF", &Korean, 0.4, Raised::Never},
    {"NotoSans CFF", &Chinese, 0.4, Raised::Never},
    {"Noto Sans SC Regular", &Chinese, 0.4, Raised::Never},
    {"Noto Sans TC Regular", &Taiwanese, 0.4, Raised::Never},
    {"Noto Sans JP Regular", &Kanji, 0.4, Raised::Never},
    {"MotoyaLMaru", &Japanese, 0.2, Raised::UnlessLatin},
    {"Heiti SC", &Chinese, 0.2, Raised::UnlessLatin},
    {"Hiragino Kaku Gothic ProN", &Japanese, 0.2, Raised::UnlessLatin},
    {"Apple SD Gothic Neo", &Korean, 0.2, Raised::Always},
};

// Draws an outline, in the face's units with y upwards, on a canvas.
struct Pen {
    cairo_t* canvas;
    double left, baseline, scale;
    double x(float units) const { return left + units * scale; }
    double y(float units) const { return baseline - units * scale; }
    static const Pen& of(void* data) { return *static_cast<Pen*>(data); }
};

hb_draw_funcs_t* penFunctions() {
    static hb_draw_funcs_t* const functions = [] {
        auto* made = hb_draw_funcs_create();
        hb_draw_funcs_set_move_to_func(
            made,
            [](auto, void* data, auto, float x, float y, void*) {
                const Pen& pen = Pen::of(data);
                cairo_move_to(pen.canvas, pen.x(x), pen.y(y));
            },
            nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(
            made,
            [](auto, void* data, auto, float x, float y, void*) {
                const Pen& pen = Pen::of(data);
                cairo_line_to(pen.canvas, pen.x(x), pen.y(y));
            },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            made,
            [](auto, void* data, auto, float x1, float y1, float x2, float y2, float x, float y, void*) {
                const Pen& pen = Pen::of(data);
                cairo_curve_to(pen.canvas, pen.x(x1), pen.y(y1), pen.x(x2), pen.y(y2), pen.x(x), pen.y(y));
            },
            nullptr, nullptr);
        return made;
    }();
    return functions;
}

auto category(char32_t character) {
    return hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
}

// Letters that no face has are shown as boxes, so that no name vanishes; missing signs and accents are left
// out. Characters that only change the skin tone of an emoji are left out, too, since emoji are drawn in the
// text's colour.
bool isShown(char32_t character, uint32_t glyph) {
    if (glyph) return character < 0x1F3FB || character > 0x1F3FF;
    const auto kind = category(character);
    return kind >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER &&
           kind <= HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER;
}

}  // namespace

hb_font_t* Face::font() const {
    if (_font) return _font;
    const auto file = appFolder() / "fonts" / _file;
    hb_blob_t* blob = hb_blob_create_from_file_or_fail(file.c_str());  // memory-mapped, not read
    if (!blob) throw Error("[Fonts] cannot open " + file.string());
    hb_face_t* face = hb_face_create(blob, _index);
    _units = hb_face_get_upem(face);
    _font = hb_font_create(face);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return _font;
}

bool Face::has(char32_t character) const {
    hb_codepoint_t glyph;
    if (!hb_font_get_nominal_glyph(font(), character, &glyph)) return false;
    const bool chinese = character >= 0x4E00 && character <= 0x9FFF;
    return !chinese || ink(glyph).width > 0;  // the Korean face has empty glyphs for Chinese characters
}

void Face::shape(std::u32string_view text, size_t from, size_t count, std::vector<Glyph>& out) const {
    static hb_buffer_t* const buffer = hb_buffer_create();
    static const auto features = [] {
        std::array<hb_feature_t, 3> off;
        const char* names[]{"liga=0", "clig=0", "calt=0"};
        for (size_t i = 0; i < off.size(); ++i) hb_feature_from_string(names[i], -1, &off[i]);
        return off;
    }();

    hb_font_t* const font = this->font();
    hb_buffer_reset(buffer);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()),
                        static_cast<unsigned>(from), static_cast<int>(count));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(font, buffer, features.data(), features.size());

    unsigned length;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    for (unsigned i = 0; i < length; ++i) {
        const hb_glyph_position_t& place = places[i];
        if (!isShown(text[infos[i].cluster], infos[i].codepoint)) continue;
        out.push_back({infos[i].cluster, infos[i].codepoint, place.x_offset / _units,
                       -place.y_offset / _units,
                       place.x_advance / _units + (place.x_advance ? fit.tracking : 0)});
    }
}

Box Face::ink(uint32_t glyph) const {
    hb_glyph_extents_t ink;
    if (!hb_font_get_glyph_extents(font(), glyph, &ink) || !ink.width) return {};
    return {ink.x_bearing / _units - fit.bolder / 2, -ink.y_bearing / _units - fit.rise - fit.bolder / 2,
            ink.width / _units + fit.bolder, -ink.height / _units + fit.bolder};
}

void Face::draw(cairo_t* canvas, unsigned long glyph) const {
    hb_font_t* const font = this->font();
    cairo_matrix_t m;
    cairo_get_matrix(canvas, &m);
    const double right = glyph % Steps ? double(glyph % Steps) / Steps / m.xx : 0;
    Pen pen{canvas, right, -fit.rise, 1 / _units};
    hb_font_get_glyph_shape(font, uint32_t(glyph / Steps), penFunctions(), &pen);
    cairo_fill_preserve(canvas);
    if (!fit.bolder) return;
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(canvas, fit.bolder);
    cairo_stroke(canvas);
}

cairo_font_face_t* Face::forCairo() const {
    static const cairo_user_data_key_t face{};
    if (_cairo) return _cairo;
    _cairo = cairo_user_font_face_create();
    cairo_font_face_set_user_data(_cairo, &face, const_cast<Face*>(this), nullptr);
    cairo_user_font_face_set_render_glyph_func(
        _cairo, [](cairo_scaled_font_t* font, unsigned long glyph, cairo_t* canvas, cairo_text_extents_t*) {
            const void* self = cairo_font_face_get_user_data(cairo_scaled_font_get_font_face(font), &face);
            static_cast<const Face*>(self)->draw(canvas, glyph);
            return CAIRO_STATUS_SUCCESS;
        });
    return _cairo;
}

const FontFamily& FontFamily::of(std::string_view name) {
    const auto* found = std::ranges::find(Families, name, &FontFamily::name);
    return found == std::end(Families) ? Families[0] : *found;
}

const Face& FontFamily::face(char32_t character, bool reading) const {
    // All languages share the faces for Latin and Cyrillic letters, digits and signs.
    if (character < 0x2000 || !own) {
        if (!reading && Capitals.has(character)) return Capitals;
        if (Reading.has(character)) return Reading;
    }
    for (const Face* face : {own, &Chinese, &Signs}) {
        if (face && face->has(character)) return *face;
    }
    return Reading;
}

bool FontFamily::isRaised(char32_t first) const {
    const bool latin = (first >= 'a' && first <= 'z') || (first >= 'A' && first <= 'Z');
    return raised == Raised::Always || (raised == Raised::UnlessLatin && !latin);
}

double FontFamily::ascent(bool raisedText) const {
    // With an ascent of 2 * Middle, a text view shows the letters in its vertical middle. If the view raises
    // the text by 7% of its height, a larger ascent compensates for that.
    return raisedText ? (2 * Middle + 0.14 * descent) / (1 - 0.14) : 2 * Middle;
}

bool isSmallLetter(char32_t character) {
    return category(character) == HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER;
}

bool hasSmallLetters(std::u32string_view text) {
    return std::ranges::adjacent_find(text, [](char32_t a, char32_t b) {
               // "12ч" means 12 hours, but with a capital letter it would look like 124.
               if (a >= '0' && a <= '9' && b >= 0x430 && b <= 0x45F) return true;
               return isSmallLetter(a) && isSmallLetter(b);
           }) != text.end();
}

bool joinsTheLetterBefore(char32_t character, char32_t before) {
    if (character == U'’') return before > ' ' && before < 0x2000;
    switch (category(character)) {
        case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
            return true;
        default:
            return false;
    }
}
