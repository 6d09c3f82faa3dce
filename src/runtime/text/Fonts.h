#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "runtime/display/Node.h"

typedef struct hb_font_t hb_font_t;
typedef struct _cairo cairo_t;
typedef struct _cairo_font_face cairo_font_face_t;

// A font face from the application folder. System fonts are never used, so that a text has the same size
// everywhere. Lengths are fractions of the text's size; y grows downwards from the baseline.
class Face {
public:
    struct Glyph {
        size_t character;  // its index in the text
        uint32_t id;
        double x, y;  // from the pen
        double advance;
    };

    // Adjustments that make the faces look alike in one line.
    struct Fit {
        double rise = 0;      // moves the middle of the letters to that of the Latin capitals
        double tracking = 0;  // after each letter
        double bolder = 0;    // added to the strokes
    };
    const Fit fit;

    constexpr Face(const char* file, unsigned index, Fit fit) : fit(fit), _file(file), _index(index) {}
    bool has(char32_t character) const;
    // Adds the glyphs of a part of the text from left to right, without ligatures.
    void shape(std::u32string_view text, size_t from, size_t count, std::vector<Glyph>& out) const;
    Box ink(uint32_t glyph) const;
    // Cairo rounds a glyph's position to whole pixels, which would space the letters unevenly. So its glyph
    // numbers are `id * Steps + n` here: glyph `id`, drawn n / Steps pixels further to the right.
    static constexpr int Steps = 4;
    cairo_font_face_t* forCairo() const;

private:
    hb_font_t* font() const;
    void draw(cairo_t* canvas, unsigned long glyph) const;

    const char* _file;
    unsigned _index;
    mutable hb_font_t* _font = nullptr;
    mutable cairo_font_face_t* _cairo = nullptr;
    mutable double _units = 1;
};

// The faces that we use for a font name of the style sheets.
struct FontFamily {
    static constexpr double Middle = 0.353;  // height of the letters' middle above the baseline

    std::string_view name;
    const Face* own;  // for characters that the Latin faces lack
    double descent;
    enum class Raised { Never, Always, UnlessLatin } raised;

    static const FontFamily& of(std::string_view name);
    // Captions and numbers are set in narrow capitals, a text with small letters in the reading face.
    const Face& face(char32_t character, bool reading) const;
    // Whether a text view raises a text that begins with this character, and the ascent that puts its letters
    // into the middle.
    bool isRaised(char32_t first) const;
    double ascent(bool raisedText) const;
};

bool isSmallLetter(char32_t character);
bool hasSmallLetters(std::u32string_view text);  // two in a row
// True for an accent or a joiner, which needs the same face, and for the apostrophe in a Latin word: East
// Asian faces draw that as wide as their own letters.
bool joinsTheLetterBefore(char32_t character, char32_t before);
