#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "runtime/display/Filters.h"
#include "runtime/display/Painter.h"

class Face;

struct TextFormat {
    // As the style sheets name a font. The font table (Fonts.cpp) says which of our faces stand for it, and
    // in which weight.
    std::string family = "AlternateGothic2 BT CFF";
    bool embedded = true;
    int weight = 400;
    double size = 12;
    uint32_t rgb = 0xFFFFFF;
    // Of a picture in the text: on the baseline, on the bottom of the letters' square, or level with the
    // letters.
    enum class Baseline { Roman, IdeographicBottom, IdeographicCenter } baseline = Baseline::Roman;
    friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

struct TextRun {
    std::string text;
    TextFormat format;
    bool asWritten = false;  // by somebody else: its small letters are none of a caption's
    friend bool operator==(const TextRun&, const TextRun&) = default;
};
// A picture in the text. The node is live and keeps its own clicks, but a line with filters shows it as it
// was when the line was first drawn.
struct TextInline {
    Ref<Node> node;
    double width = 0, height = 0;
    TextFormat format;
    double spaceLeft = 0, spaceRight = 0;
    friend bool operator==(const TextInline&, const TextInline&) = default;
};
using TextPiece = std::variant<TextRun, TextInline>;

// One composed line; its origin is the left end of the baseline. Its width is its advance, its height the
// larger of the text box and the pictures: never ink, never filters.
class TextLine : public NodeGroup {
public:
    double ascent = 0, descent = 0;  // of the text alone; both 0 in a line of pictures
    double fontSize = 0;             // of the largest letters
    std::vector<Filter> filters;

    TextLine() { inputSelf = false; }
    size_t atoms() const { return _atoms.size(); }  // one a character, pictures included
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
    KeptPicture _picture;
};

// Text that is broken into lines: at words, else anywhere, and always at line breaks. Lengths are the text's
// own units; the scale it is shown in changes no break.
class TextBlock {
public:
    static constexpr double Unwrapped = 1'000'000;

    void setContent(std::vector<TextPiece> content);
    bool raised() const { return _raised; }  // whoever shows it raises the first line by 7 % of its height
    void setJustify(bool justify) { _justify = justify; }  // spreads the lines that end at a word
    void setReading(bool reading) { _reading = reading; }  // small letters to come, so never the caption face
    std::vector<Ref<TextLine>> compose(double width = Unwrapped);

private:
    struct Letter {
        uint32_t piece;
        double advance = 0;
        size_t glyphs = 0;  // where its glyphs end
        bool blank = false, mayBreak = false, mustBreak = false;
    };
    struct Metrics {
        double ascent = 0, descent = 0, size = 0;
    };
    void shape(const std::u32string& text, bool reading);
    Ref<TextLine> line(size_t begin, size_t end, double full) const;

    std::vector<TextPiece> _pieces;
    std::vector<Metrics> _metrics;  // of each piece
    std::vector<Letter> _letters;
    std::vector<TextLine::Glyph> _glyphs;  // placed from their letter's left end
    bool _justify = false, _reading = false, _raised = false;
};

// One line that hugs its text, its letters level with the middle of the box.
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
