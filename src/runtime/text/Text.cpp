/*
 * Turns runs of text and inline pictures into lines of placed glyphs and draws them. Setting the
 * content flattens the pieces into one string and shapes it once, with one letter record per
 * character, so text, letters and break flags share an index. Composing then only cuts the letters
 * into ranges for a width, and can be repeated for another width without shaping again. Each
 * finished line holds its own copies of the glyphs, while the pictures' nodes become its children.
 * A label is the simplest user: it shows one composed line.
 */
#include "runtime/text/Text.h"

#include <cairo.h>
#include <linebreak.h>

#include "runtime/base/Unicode.h"
#include "runtime/display/CairoPainter.h"
#include "runtime/text/Fonts.h"

namespace {

// Stands for an inline picture in the text, so that a picture takes one index like a letter.
constexpr char32_t Picture = 0xFFFC;

bool isBlank(char32_t character) { return character == ' ' || character == 0x3000 || isLineBreak(character); }
bool isKorean(char32_t character) { return character >= 0xAC00 && character <= 0xD7A3; }

bool isUpright(const cairo_matrix_t& m) { return m.xy == 0 && m.yx == 0; }

// Moves the baseline to a whole pixel, so that the letters have a sharp lower edge.
void snapBaseline(cairo_t* canvas) {
    cairo_matrix_t m;
    cairo_get_matrix(canvas, &m);
    if (!isUpright(m)) return;
    m.y0 = std::round(m.y0);
    cairo_set_matrix(canvas, &m);
}

}  // namespace

Box TextLine::atomBounds(size_t index) const {
    const Atom& atom = _atoms.at(index);
    return {atom.x, _top, atom.width, _height};
}

// The box is computed on the first call and then kept. It is set before the loop, so a line
// without glyphs counts as computed, too.
const Box& TextLine::ink() {
    if (_ink) return *_ink;
    _ink = Box{};
    for (const Glyph& glyph : _glyphs) {
        const Box ink = glyph.face->ink(glyph.id);
        _ink = unite(*_ink, {glyph.x + ink.x * glyph.size, glyph.y + ink.y * glyph.size,
                             ink.width * glyph.size, ink.height * glyph.size});
    }
    return *_ink;
}

void TextLine::paint(cairo_t* canvas) const {
    cairo_matrix_t m;
    cairo_get_matrix(canvas, &m);
    std::vector<cairo_glyph_t> run;
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        const auto& [face, id, rgb, x, y, size] = _glyphs[i];
        if (isUpright(m)) {
            // Splits the position on the canvas into a whole pixel and quarters of a pixel. With
            // m.x0 = 10 and x * m.xx = 3.3, steps is 53, pixel 13 and part 1. The floor keeps part
            // between 0 and 3 left of the origin as well: -1 step gives pixel -1 and part 3.
            const double steps = std::round((m.x0 + x * m.xx) * Face::Steps);
            const double pixel = std::floor(steps / Face::Steps);
            const auto part = static_cast<unsigned long>(steps - pixel * Face::Steps);
            run.push_back({id * Face::Steps + part, (pixel - m.x0) / m.xx, y});
        } else {
            run.push_back({id * Face::Steps, x, y});
        }
        // Glyphs are collected as long as colour, face and size stay the same. The last glyph has
        // no next one, so the final run is drawn as well.
        const Glyph* next = i + 1 < _glyphs.size() ? &_glyphs[i + 1] : nullptr;
        if (next && next->rgb == rgb && next->face == face && next->size == size) continue;
        setColour(canvas, rgb);
        cairo_set_font_face(canvas, face->forCairo());
        cairo_set_font_size(canvas, size);
        cairo_show_glyphs(canvas, run.data(), int(run.size()));
        run.clear();
    }
}

void TextLine::draw(Painter& painter) {
    if (_drawn != filters) {
        _drawn = filters;
        _picture.changed();
    }
    if (filters.empty()) {
        painter.cachedDrawing(_picture, ink(), [this](cairo_t* canvas) {
            snapBaseline(canvas);
            paint(canvas);
        });
        return NodeGroup::draw(painter);
    }
    // Filters must act on the letters and the pictures together, so here both are painted into one
    // cached drawing. Without filters, the child nodes are drawn separately after the letters.
    const Box area = reach(filters, unite(ink(), NodeGroup::contentBox()));
    painter.cachedDrawing(_picture, area, [&](cairo_t* canvas) {
        snapBaseline(canvas);
        paintFiltered(canvas, filters, area, [&] {
            paint(canvas);
            CairoPainter pictures(canvas);
            NodeGroup::draw(pictures);
        });
    });
}

void TextBlock::setContent(std::vector<TextPiece> content) {
    _pieces = std::move(content);
    _metrics.clear();
    _letters.clear();
    _glyphs.clear();
    std::u32string text;
    std::optional<bool> raised;  // whether text views move this text up a little; its first run decides
    bool reading = _reading;
    for (uint32_t piece = 0; piece < _pieces.size(); ++piece) {
        const auto* run = std::get_if<TextRun>(&_pieces[piece]);
        std::u32string added = run ? fromUtf8(run->text) : std::u32string(1, Picture);
        // Replaces characters one for one, so the indices stay valid.
        std::ranges::replace_if(added, [](char32_t c) { return c < ' ' && !isLineBreak(c); }, U' ');
        // Only the added letters get this piece's number; the earlier ones keep theirs.
        _letters.resize(text.size() + added.size(), {piece});
        text += added;
        // Pictures get an entry as well, so that a piece's number is also its index in the
        // metrics.
        _metrics.emplace_back();
        if (!run) continue;
        // One small letter is enough to select the reading face if a player wrote the run. Other
        // texts are judged as a whole at the end, where letters of neighbouring runs count as
        // adjacent.
        reading |= run->writtenByPlayer && std::ranges::any_of(added, isSmallLetter);
        const FontFamily& family = FontFamily::of(run->format.family);
        const double size = run->format.size;
        if (!raised && !added.empty()) raised = family.isRaised(added[0]);
        _metrics.back() = {family.ascent(raised.value_or(false)) * size, family.descent * size, size};
    }
    _raised = raised.value_or(false);
    if (!text.empty()) shape(text, reading || hasSmallLetters(text));
}

// Finds the glyphs of each letter, their positions, and where a line may break.
void TextBlock::shape(const std::u32string& text, bool reading) {
    std::vector<char> breaks(text.size());
    std::u32string known = text;  // a copy without the letters of flag emoji, on which libunibreak aborts
    std::ranges::replace_if(known, [](char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }, U'A');
    set_linebreaks_utf32(reinterpret_cast<const utf32_t*>(known.data()), known.size(), "", breaks.data());

    // Must not be called for a picture's letter, since std::get would throw.
    const auto format = [&](size_t i) -> const TextFormat& {
        return std::get<TextRun>(_pieces[_letters[i].piece]).format;
    };
    const Face* face = nullptr;  // the face of the previous letter
    const auto faceAt = [&](size_t i) {
        // The face is null at the start of the text and after a picture, so text[i - 1] is not
        // read for the first letter.
        if (face && joinsTheLetterBefore(text[i], text[i - 1])) return face;
        return &FontFamily::of(format(i).family).face(text[i], reading);
    };
    std::vector<Face::Glyph> shaped;
    for (size_t i = 0; i < text.size();) {
        size_t end = i + 1;
        if (const auto* picture = std::get_if<TextInline>(&_pieces[_letters[i].piece])) {
            _letters[i].advance = picture->spaceLeft + picture->width + picture->spaceRight;
            face = nullptr;
        } else if (!isLineBreak(text[i])) {
            const TextFormat& look = format(i);
            face = faceAt(i);
            // The test for a picture must come before format(end). Runs with equal size, colour
            // and face are shaped together, even if they come from different pieces.
            while (end < text.size() && text[end] != Picture && !isLineBreak(text[end]) &&
                   format(end).size == look.size && format(end).rgb == look.rgb && faceAt(end) == face) {
                ++end;
            }
            shaped.clear();
            face->shape(text, i, end - i, shaped);
            for (const Face::Glyph& glyph : shaped) {
                Letter& letter = _letters[glyph.character];
                // The glyph's x counts from the left edge of its letter, and line() adds the
                // letter's position later. If a letter has several glyphs, each starts where the
                // advances of the previous ones end.
                _glyphs.push_back({face, glyph.id, look.rgb, letter.advance + glyph.x * look.size,
                                   glyph.y * look.size, look.size});
                letter.advance += glyph.advance * look.size;
                letter.glyphs = _glyphs.size();
            }
        }
        for (; i < end; ++i) {
            Letter& letter = _letters[i];
            // `glyphs` is the end of a letter's range, which begins at the end of the previous
            // letter's. A letter without glyphs takes over that end: 1, 0, 3 becomes 1, 1, 3, and
            // the middle range is empty.
            if (i > 0) letter.glyphs = std::max(letter.glyphs, _letters[i - 1].glyphs);
            letter.blank = isBlank(text[i]);
            // Korean words stay whole, although they could break anywhere.
            const bool inKorean = isKorean(text[i]) && i + 1 < text.size() && isKorean(text[i + 1]);
            letter.mayBreak = breaks[i] == LINEBREAK_ALLOWBREAK && !inKorean;
            letter.mustBreak = breaks[i] == LINEBREAK_MUSTBREAK;
        }
    }
}

std::vector<Ref<TextLine>> TextBlock::compose(double width) {
    std::vector<Ref<TextLine>> lines;
    const double room = width * (1 + 1e-9);  // tolerates rounding errors if `width` is the text's own width
    for (size_t begin = 0; begin < _letters.size();) {
        size_t end = begin, word = begin;  // `word` is the end of the last complete word
        double x = 0;
        while (end < _letters.size()) {
            const Letter& letter = _letters[end];
            // Blanks may hang over the edge, and accents without an advance stay with their
            // letter. Each line takes at least one letter, however narrow the width, or the outer
            // loop would not end.
            if (!letter.blank && letter.advance > 0 && x + letter.advance > room && end > begin) {
                // Goes back to the last place where a break is allowed; a word that fills the line
                // alone is cut instead. For "ab cd" with letters 30 wide, a blank of 10 and a
                // width of 100, d would reach 130, so the line ends after the blank.
                if (word > begin) end = word;
                break;
            }
            x += letter.advance;
            ++end;
            if (letter.mustBreak) break;
            if (letter.mayBreak) word = end;
        }
        // Only a line that ended for lack of room is soft. The last line and lines before a forced
        // break are not stretched.
        const bool soft = end < _letters.size() && !_letters[end - 1].mustBreak;
        lines.push_back(line(begin, end, soft ? width : 0));
        begin = end;
    }
    return lines;
}

// Returns the line with the letters from `begin` to `end`. `full` is 0 unless the line was
// wrapped. A wrapped line may be stretched to the width `full`, and the blanks at its end don't count.
Ref<TextLine> TextBlock::line(size_t begin, size_t end, double full) const {
    auto line = make<TextLine>();
    size_t shown = end;
    if (full > 0) {
        while (shown > begin && _letters[shown - 1].blank) --shown;
    }
    double width = 0;
    size_t blanks = 0;
    for (size_t i = begin; i < shown; ++i) {
        width += _letters[i].advance;
        blanks += _letters[i].blank;
    }
    // The missing width goes to the blanks, or between the letters if there are none. With 12
    // missing, three blanks get 4 each; five letters without blanks have four gaps of 3. Requiring
    // two shown letters avoids a division by zero.
    const bool spread = _justify && full > width && shown > begin + 1;
    const double gap = spread ? (full - width) / double(blanks ? blanks : shown - begin - 1) : 0;

    double x = 0, tallest = 0;
    line->_atoms.reserve(end - begin);
    for (size_t i = begin; i < end; ++i) {
        const Letter& letter = _letters[i];
        double advance = letter.advance;
        if (spread && i + 1 < shown && (letter.blank || !blanks)) advance += gap;
        for (size_t g = i ? _letters[i - 1].glyphs : 0; g < letter.glyphs; ++g) {
            line->_glyphs.push_back(_glyphs[g]);
            line->_glyphs.back().x += x;
        }
        // Hidden blanks at the end get atoms, too, so atom i - begin always belongs to letter i.
        // They don't count in the line's advance.
        line->_atoms.push_back({x, advance, letter.piece});
        if (const auto* picture = std::get_if<TextInline>(&_pieces[letter.piece])) {
            tallest = std::max(tallest, picture->height);
        } else {
            const Metrics& metrics = _metrics[letter.piece];
            line->ascent = std::max(line->ascent, metrics.ascent);
            line->descent = std::max(line->descent, metrics.descent);
            line->fontSize = std::max(line->fontSize, metrics.size);
        }
        x += advance;
        if (i < shown) line->_advance = x;
    }
    const double text = line->ascent + line->descent;
    line->_height = std::max(text, tallest);
    line->_top = -line->ascent;
    // Pictures need a second pass because their place depends on the largest font size in the
    // line, which may come from text behind them.
    for (size_t i = begin; i < end && tallest > 0; ++i) {
        const auto* picture = std::get_if<TextInline>(&_pieces[_letters[i].piece]);
        if (!picture) continue;
        double bottom = 0;
        if (picture->format.baseline == TextFormat::Baseline::IdeographicBottom) {
            bottom = line->fontSize * (0.5 - FontFamily::Middle);
        } else if (picture->format.baseline == TextFormat::Baseline::IdeographicCenter &&
                   line->fontSize > 0) {
            // Puts the picture's middle at the letters' middle. For a height of 30 and a font size
            // of 20, bottom is 15 - 7.06 = 7.94 below the baseline, and the top is 22.06 above it.
            bottom = picture->height / 2 - line->fontSize * FontFamily::Middle;
        }
        if (picture->height == tallest && tallest > text) line->_top = bottom - picture->height;
        if (!picture->node) continue;
        // The node is shared with the piece, so composing again overwrites its position.
        picture->node->x = line->_atoms[i - begin].x + picture->spaceLeft;
        picture->node->y = bottom - picture->height;
        line->add(picture->node);
    }
    return line;
}

// Does nothing if text and format are unchanged. Only the first line is shown, so text after a
// line break doesn't appear; an empty text leaves the label without a child.
void Label::set(const std::string& text, const TextFormat& format) {
    const TextRun run{text, format};
    if (run == _run) return;
    _run = run;
    clear();
    TextBlock block;
    block.setContent({run});
    const auto lines = block.compose();
    if (lines.empty()) return;
    // Centres the letters in the content box, which is 1.2 times the size high. At size 20 the
    // baseline is at 19.06 and the letters' middle 7.06 higher, at 12 of 24.
    lines[0]->y = format.size * (0.6 + FontFamily::Middle);
    add(lines[0]);
}

Box Label::contentBox() const {
    if (size() == 0) return {};
    return {0, 0, child(0)->width(), 1.2 * _run.format.size};
}
