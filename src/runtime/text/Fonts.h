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
        double x, y;  // offset from the current text position
        double advance;
    };

    // Adjustments that make the faces look alike in one line.
    struct Fit {
        double rise = 0;      // moves the middle of the letters to that of the Latin capitals
        double tracking = 0;  // extra space after each letter
        double bolder = 0;    // added to the width of the strokes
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
    // Returns the face for a character. Captions and numbers are set in narrow capitals; `reading` selects
    // the face for texts with small letters.
    const Face& face(char32_t character, bool reading) const;
    // Returns whether a text view moves a text up by 7% of its height. This depends on the text's first
    // character.
    bool isRaised(char32_t first) const;
    // Returns the ascent with which the letters are centred vertically.
    double ascent(bool raisedText) const;
};

bool isSmallLetter(char32_t character);
bool hasSmallLetters(std::u32string_view text);  // at least two in a row
// True if a character must be drawn in the same face as the one before: an accent, a joiner, or the
// apostrophe in a Latin word, which East Asian faces draw as wide as their own letters.
bool joinsTheLetterBefore(char32_t character, char32_t before);
