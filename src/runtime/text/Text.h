#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "runtime/display/Filters.h"
#include "runtime/display/Painter.h"

class Face;

struct TextFormat {
    // A font name of the style sheets. The font table (Fonts.cpp) maps it to our own faces and their weight.
    std::string family = "AlternateGothic2 BT CFF";
    bool embedded = true;
    int weight = 400;
    double size = 12;
    uint32_t rgb = 0xFFFFFF;
    // Where a picture in the text is placed: on the baseline, half the font size below the middle of the
    // letters, or centred on the letters.
    enum class Baseline { Roman, IdeographicBottom, IdeographicCenter } baseline = Baseline::Roman;
    friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

struct TextRun {
    std::string text;
    TextFormat format;
    // True for text such as a name. If it contains even one small letter, the text is not shown in capitals.
    bool writtenByPlayer = false;
    friend bool operator==(const TextRun&, const TextRun&) = default;
};
// A picture in the text. The node handles its own clicks. If it changes, the text shows the change, except in
// a line with filters: there the picture stays as it was first drawn.
struct TextInline {
    Ref<Node> node;
    double width = 0, height = 0;
    TextFormat format;
    double spaceLeft = 0, spaceRight = 0;
    friend bool operator==(const TextInline&, const TextInline&) = default;
};
using TextPiece = std::variant<TextRun, TextInline>;

// One composed line; its origin is the left end of the baseline. Its width is the sum of the letters'
// advances. Its height is `ascent + descent`, or that of the highest picture if this is larger. Filters, and
// parts of letters that reach beyond this box, don't count.
class TextLine : public NodeGroup {
public:
    double ascent = 0, descent = 0;  // of the text only; both 0 in a line of pictures
    double fontSize = 0;             // of the largest letters
    std::vector<Filter> filters;

    TextLine() { inputSelf = false; }
    size_t atoms() const { return _atoms.size(); }  // one per character or picture
    Box atomBounds(size_t index) const;
    size_t pieceOf(size_t atom) const { return _atoms.at(atom).piece; }
    Box contentBox() const override { return {0, _top, _advance, _height}; }
    void draw(Painter& painter) override;
    bool hit(glm::dvec2 own) const override { return contentBox().contains(own); }

private:
    friend class TextBlock;
    struct Atom {
        double x, width;
        uint32_t piece;
    };
    struct Glyph {
        const Face* face;
        uint32_t id, rgb;
        double x, y, size;
    };
    const Box& ink();
    void paint(cairo_t* canvas) const;

    std::vector<Atom> _atoms;
    std::vector<Glyph> _glyphs;
    double _advance = 0, _top = 0, _height = 0;
    std::optional<Box> _ink;
    std::vector<Filter> _drawn;
    CachedDrawing _picture;
};

// Breaks text into lines: between words if possible, else anywhere, and always at line breaks. Lengths are in
// the text's own units, so the lines are the same at every scale.
class TextBlock {
public:
    static constexpr double Unwrapped = 1'000'000;

    void setContent(std::vector<TextPiece> content);
    bool raised() const { return _raised; }  // the text view must raise the first line by 7% of its height
    void setJustify(bool justify) { _justify = justify; }  // stretches wrapped lines to the full width
    // Uses the face with small letters even if the text has none yet, for text that is still being typed.
    void setReading(bool reading) { _reading = reading; }
    std::vector<Ref<TextLine>> compose(double width = Unwrapped);

private:
    struct Letter {
        uint32_t piece;
        double advance = 0;
        size_t glyphs = 0;  // the index in _glyphs after the letter's last glyph
        bool blank = false, mayBreak = false, mustBreak = false;
    };
    struct Metrics {
        double ascent = 0, descent = 0, size = 0;
    };
    void shape(const std::u32string& text, bool reading);
    Ref<TextLine> line(size_t begin, size_t end, double full) const;

    std::vector<TextPiece> _pieces;
    std::vector<Metrics> _metrics;  // ascent, descent and size of each piece
    std::vector<Letter> _letters;
    std::vector<TextLine::Glyph> _glyphs;  // positions are relative to their letter's left end
    bool _justify = false, _reading = false, _raised = false;
};

// One line of text. Its box is as wide as the text, and the letters are in the box's vertical middle.
class Label : public NodeGroup {
public:
    Label() { inputSelf = false; }
    Label(const std::string& text, const TextFormat& format) : Label() { set(text, format); }
    void set(const std::string& text, const TextFormat& format);
    const std::string& text() const { return _run.text; }
    Box contentBox() const override;

private:
    TextRun _run;
};
