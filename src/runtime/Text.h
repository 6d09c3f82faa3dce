#pragma once
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "runtime/Node.h"

struct TextFormat {
    std::string family = "Roboto Condensed";
    bool embedded = true;  // a face that the client ships, not one of the device
    int weight = 400;
    double size = 12;
    uint32_t rgb = 0xFFFFFF;
    enum class Baseline { Roman, IdeographicBottom, IdeographicCenter } baseline = Baseline::Roman;
    friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

struct TextRun {
    std::string text;
    TextFormat format;
};
struct TextInline {  // a picture in the text; the node is live and keeps its own clicks
    Ref<Node> node;
    double width, height;
    TextFormat format;
};
using TextPiece = std::variant<TextRun, TextInline>;

// Filters of a line, applied in order. They never change its measured size; lengths are in the text's units.
struct Glow {
    uint32_t rgb = 0;
    double alpha = 1, blurX = 4, blurY = 4, strength = 1;
    friend bool operator==(const Glow&, const Glow&) = default;
};
struct Shadow {
    double distance = 4, angle = 45;
    uint32_t rgb = 0;
    double alpha = 1, blurX = 4, blurY = 4;
    friend bool operator==(const Shadow&, const Shadow&) = default;
};
struct Grey {
    friend bool operator==(const Grey&, const Grey&) = default;
};
using Filter = std::variant<Glow, Shadow, Grey>;

// One composed line; its origin is the left end of the baseline.
class TextLine : public NodeGroup {
public:
    double advance = 0;
    double ascent = 0, descent = 0;  // of the text alone; both 0 in a line of pictures
    double textHeight = 0;           // the larger of text box and pictures; never ink, never filters
    std::vector<Filter> filters;

    virtual size_t atoms() const = 0;  // one a character, pictures included
    virtual Box atomBounds(size_t index) const = 0;
};

class TextBlock {
public:
    static constexpr double Unwrapped = 1'000'000;

    TextBlock();
    ~TextBlock();
    TextBlock(TextBlock&&) noexcept;
    TextBlock& operator=(TextBlock&&) noexcept;

    void setContent(std::vector<TextPiece> content);
    void setJustify(bool justify);                     // spreads every line but the last
    std::vector<Ref<TextLine>> compose(double width);  // breaks at words, then anywhere, and at line breaks

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};

// One line that hugs its text.
class Label : public NodeGroup {
public:
    Label() = default;
    Label(const std::string& text, const TextFormat& format) { set(text, format); }
    void set(const std::string& text, const TextFormat& format);
    const std::string& text() const { return _text; }

private:
    std::string _text;
    TextFormat _format;
};
