/*
 * Edits a single line of text: the player's input changes _text, _composing and the selection, and
 * compose() then lays out the line and scrolls it for draw(). The field listens to the stage only
 * between focus() and blur(), and typedInto makes sure that one field at most does so. Typed and
 * pasted text passes through admitted() and then replace(), which raises onChange, while setText()
 * goes around both. _anchor and _caret are the ends of the selection, in either order, and index
 * _text. place() expects indices of _shown, which differ from those while an input method is
 * composing.
 */
#include "runtime/text/TextInput.h"

#include <cairo.h>

#include <glm/matrix.hpp>

#include "runtime/base/Unicode.h"
#include "runtime/display/CairoPainter.h"
#include "runtime/system/Runtime.h"
#include "runtime/text/Fonts.h"

namespace {

constexpr double Margin = 2;    // between the text and the field's sides
constexpr int64_t Blink = 500;  // ms for which the caret is shown, and then hidden
constexpr uint32_t CaretColour = 0xF07D1A;

Weak<TextInput> typedInto;  // the field with the focus

// A surrogate pair counts as one character, because its low half is skipped. This turns an index
// in UTF-16 units into an index of the line's atoms.
size_t charactersIn(std::u16string_view text) {
    return static_cast<size_t>(
        std::ranges::count_if(text, [](char16_t unit) { return !isLowSurrogate(unit); }));
}

// Removes and returns the first character of a list of allowed ones. It may be escaped, as in "\\u00B7".
char32_t takeCharacter(std::u32string_view& list) {
    char32_t character = list[0];
    list.remove_prefix(1);
    // A backslash makes the next character literal, so an escaped hyphen can stand in the list
    // without forming a range. A backslash at the very end stands for itself. The list must not be
    // empty on entry.
    if (character != '\\' || list.empty()) return character;
    character = list[0];
    list.remove_prefix(1);
    if (character != 'u' || list.size() < 4) return character;
    character = static_cast<char32_t>(std::stoul(toUtf8(list.substr(0, 4)), nullptr, 16));
    list.remove_prefix(4);
    return character;
}

}  // namespace

// Clears the stage's typing area if the field still has the focus, since blur() may never have
// been called.
TextInput::~TextInput() {
    if (const auto stage = _stage.get()) stage->typing = std::nullopt;
}

std::string TextInput::text() const {
    std::u16string text = _text;
    const auto [begin, end] = std::minmax(_anchor, _caret);
    // The composed text passes through admitted() here too, so callers get what would be inserted
    // if it were committed now.
    if (!_composing.empty()) text.replace(begin, end - begin, admitted(toUtf8(_composing)));
    return toUtf8(text);
}

void TextInput::setText(const std::string& text) {
    if (text == this->text()) return;
    const std::u16string fresh = toUtf16(text);
    // Ends the composition but remembers its text, so that typed() can recognise a late commit of
    // it.
    _dropped = toUtf8(std::exchange(_composing, {}));
    // Keeps the caret's distance from the end of the text: a listener may remove the characters that were
    // just typed before the caret.
    const size_t behind = std::min(_text.size() - _caret, fresh.size());
    _text = fresh;
    // With "abcd" and the caret at 3, one unit lies behind the caret; if the new text is "abd",
    // the caret goes to 2. If the new text is shorter than the part behind the caret, the caret
    // goes to the start.
    select(fresh.size() - behind, fresh.size() - behind);
}

void TextInput::setFormat(const TextFormat& format) {
    _format = format;
    compose();
}

void TextInput::setAlign(Align align) {
    _align = align;
    compose();
}

void TextInput::setSize(double width, double height) {
    _width = width;
    _height = height;
    compose();
}

void TextInput::setViewport(const Box& pixels) {
    NodeGroup& root = *rt().stage->root;
    // The last child of the root is drawn on top, so the field is added again whenever something
    // else has taken that place.
    if (root.size() == 0 || root.child(root.size() - 1).get() != this) root.add(shared_from_this());
    const glm::dmat3 fromStage = glm::inverse(root.matrixToStage());
    const glm::dvec2 place = transform(fromStage, glm::dvec2{pixels.x, pixels.y});
    x = place.x;
    y = place.y;
    // Cancels the root's own scale, so that one unit of the field is one pixel of the stage: under
    // a root scaled by 2, the field gets 0.5.
    scaleX = fromStage[0][0];
    scaleY = fromStage[1][1];
    if (_width != pixels.width || _height != pixels.height) setSize(pixels.width, pixels.height);
}

void TextInput::setRestrict(const std::string& allowed) {
    _allowed.clear();
    const std::u32string list = fromUtf8(allowed);
    for (std::u32string_view rest = list; !rest.empty();) {
        const char32_t first = takeCharacter(rest);
        char32_t last = first;
        // A hyphen forms a range only if a character follows it. "a-z" gives one range, while "a-"
        // allows the letter and the hyphen itself.
        if (rest.size() > 1 && rest[0] == '-') {
            rest.remove_prefix(1);
            last = takeCharacter(rest);
        }
        _allowed.push_back({first, last});
    }
}

// Limits both indices to the text and moves an index between the halves of a surrogate pair back
// to the start of the pair. If a pair takes units 3 and 4, index 4 becomes 3.
void TextInput::select(size_t anchor, size_t caret) {
    const auto inside = [&](size_t index) {
        index = std::min(index, _text.size());
        return index > 0 && index < _text.size() && isLowSurrogate(_text[index]) ? index - 1 : index;
    };
    _anchor = inside(anchor);
    _caret = inside(caret);
    compose();
}

Box TextInput::contentBox() const {
    return {0, 0, _width > 0 ? _width : 2 * Margin + (_line ? _line->width() : 0),
            _height > 0 ? _height : 1.2 * _format.size};
}

// Text that an input method is still composing is shown in place of the selection.
void TextInput::compose() {
    const auto [begin, end] = std::minmax(_anchor, _caret);
    _shown = _text;
    if (!_composing.empty()) _shown.replace(begin, end - begin, _composing);
    // Replaces one unit by one unit, so indices into _shown stay valid.
    std::ranges::replace_if(_shown, isLineBreak, u' ');
    TextBlock block;
    block.setReading(true);
    block.setContent({TextRun{toUtf8(_shown), _format}});
    const auto lines = block.compose();
    _line = lines.empty() ? nullptr : lines[0];
    _picture.changed();
    // Restarts the blinking, so that the caret is visible right after each edit or move.
    if (focused()) _since = rt().clock.ms();

    const double room = contentBox().width - 2 * Margin, free = room - (_line ? _line->width() : 0);
    if (free >= 0) {
        _left = Margin + (_align == Align::Left ? 0 : _align == Align::Right ? free : free / 2);
        return;
    }
    // The text is too long. With the focus, it scrolls just far enough to show the caret; without, it shows
    // its beginning.
    const double caret = focused() ? place(caretShown()) - _left : 0;
    // The inner clamp brings the caret into view, the outer one leaves no gap at either end of the
    // text. With room 100, a line of 150 and the caret at 120, a _left of 2 becomes -18, which
    // puts the caret at the right margin. Without the focus, caret is 0 and the result is Margin.
    _left = std::clamp(std::clamp(_left, Margin - caret, Margin + room - caret), Margin + free, Margin);
}

size_t TextInput::caretShown() const {
    return _composing.empty() ? _caret : std::min(_anchor, _caret) + _composing.size();
}

// The index counts units of _shown, not of _text. Behind the last character there is no atom to
// ask, so the line's full width is used.
double TextInput::place(size_t index) const {
    const size_t atom = charactersIn(std::u16string_view(_shown).substr(0, index));
    if (!_line) return _left;
    return _left + (atom < _line->atoms() ? _line->atomBounds(atom).x : _line->width());
}

// Compares places in _shown with indices of _text, so it must not be called while text is being
// composed; pointer() checks this.
size_t TextInput::indexAt(double x) const {
    size_t nearest = 0;
    for (size_t i = 1; i <= _text.size(); ++i) {
        if (std::abs(place(i) - x) < std::abs(place(nearest) - x)) nearest = i;
    }
    return nearest;
}

void TextInput::draw(Painter& painter) {
    // Even half-seconds since _since show the caret and odd ones hide it: at 499 ms it is visible,
    // at 500 ms it is not. The cached picture is marked as changed only when this flips, not on
    // every frame.
    const bool caret = focused() && (rt().clock.ms() - _since) / Blink % 2 == 0;
    if (caret != _caretDrawn) _picture.changed();
    _caretDrawn = caret;
    painter.cachedDrawing(_picture, contentBox(), [&](cairo_t* canvas) {
        const Box box = contentBox();
        const double size = _format.size, middle = box.height / 2,
                     baseline = middle + FontFamily::Middle * size;
        const auto bar = [&](double left, double right, double top, double height, uint32_t rgb,
                             double alpha = 1) {
            setColour(canvas, rgb, alpha);
            cairo_rectangle(canvas, left, top, right - left, height);
            cairo_fill(canvas);
        };
        cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
        // Scrolled text reaches beyond the field's sides and must be cut off there.
        cairo_clip(canvas);
        const auto [begin, end] = std::minmax(_anchor, _caret);
        const double thin = std::max(size / 16, 1.0);
        // Text being composed is underlined; otherwise the selection gets a translucent bar. Both
        // are painted before the letters, so they lie beneath them. Without a selection the bar
        // has no width.
        if (!_composing.empty()) {
            bar(place(begin), place(begin + _composing.size()), baseline + size * 0.12, thin, _format.rgb);
        } else if (focused()) {
            bar(place(begin), place(end), middle - size * 0.6, size * 1.2, _format.rgb, 0.3);
        }
        if (_line) {
            _line->x = _left;
            _line->y = baseline;
            CairoPainter(canvas).child(*_line);
        }
        const double at = place(caretShown());
        if (caret) bar(at - thin / 2, at + 1.5 * thin, middle - size * 0.6, size * 1.2, CaretColour);
    });
}

void TextInput::focus() {
    Stage* const stage = rt().stage;
    if (focused() || !stage || !takesText(*stage)) return;
    // The other field must give up the focus first: its blur() sets typedInto to null and clears
    // the typing area, which would undo the lines below.
    if (typedInto) typedInto->blur();
    typedInto = this;
    _stage = stage;
    stage->onPointer.add(this, &TextInput::pressed);
    stage->onKey.add(this, &TextInput::key);
    stage->onText.add(this, &TextInput::typed);
    stage->onFrame.add(this, &TextInput::frame);
    // Sets the typing area at once instead of at the next frame. Like compose(), it needs _stage
    // to be set already.
    frame();
    compose();
    onFocusIn.tell();
}

void TextInput::blur() {
    Stage* const stage = _stage.get();
    if (!stage) return;
    // Cleared before insert() and the listeners run, so that they find the field without the focus
    // and a nested blur() returns at once.
    _stage = nullptr;
    typedInto = nullptr;
    stage->onPointer.remove(this, &TextInput::pressed);
    stage->onKey.remove(this, &TextInput::key);
    stage->onText.remove(this, &TextInput::typed);
    stage->onFrame.remove(this, &TextInput::frame);
    stage->typing = std::nullopt;
    // Commits what was still being composed. Even if nothing is inserted, insert() calls
    // compose(), which scrolls a long text back to its beginning.
    insert(toUtf8(std::exchange(_composing, {})));
    onFocusOut.tell();
}

// A hidden ancestor hides the field as well, so the whole chain of parents is checked.
bool TextInput::takesText(const Stage& stage) const {
    bool shown = editable && stage.holds(*this);
    for (const Node* node = this; node; node = node->parent()) shown = shown && node->visible;
    return shown;
}

// Gives up the focus if the field can't take text any more. Called on each event, since a field isn't
// notified when it is hidden or removed.
bool TextInput::losesFocus() {
    if (_stage && !takesText(*_stage)) blur();
    return !focused();
}

// Runs on every frame, because the field or one of its parents may have moved.
void TextInput::frame() {
    if (!losesFocus()) _stage->typing = transform(matrixToStage(), contentBox());
}

Node::ClickTarget TextInput::clickTargetAt(glm::dvec2 own) {
    const bool inside = hit(own);
    return {inside && editable ? this : nullptr, inside};
}

void TextInput::pressed(const PointerEvent& event) {
    if (event.phase == PointerEvent::Phase::Down && !holdsFocus &&
        _stage->clickTargetAt(event.x, event.y) != this)
        blur();
}

void TextInput::pointer(const PointerEvent& event) {
    if (event.phase == PointerEvent::Phase::Up) return;
    if (event.phase == PointerEvent::Phase::Down) focus();
    // The focus is checked again because focus() may have refused it. A press sets both ends of
    // the selection; a later move keeps _anchor and so extends it.
    if (!focused() || !_composing.empty()) return;
    const size_t index = indexAt(fromStage({event.x, event.y}).x);
    select(event.phase == PointerEvent::Phase::Down ? index : _anchor, index);
}

void TextInput::typed(const TextEvent& event) {
    if (losesFocus()) return;
    _composing = event.composing ? toUtf16(event.text) : std::u16string();
    // If Enter has sent a message while part of it was still being composed, the input method commits that
    // part afterwards. It must not be inserted again.
    const bool isSent = !event.composing && !event.text.empty() && event.text == _dropped;
    // An empty event keeps _dropped, so a commit that follows it is still recognised. Any other
    // text clears it: after "ni" was dropped, the first commit of "ni" is ignored and the second
    // is inserted.
    if (!event.text.empty()) _dropped.clear();
    if (isSent) return;
    if (event.composing) {
        compose();
    } else {
        insert(event.text);
    }
}

void TextInput::key(KeyEvent& event) {
    if (losesFocus()) return;
    onKey.tell(event);
    // A listener may have taken the focus away or prevented the key, so both are checked after the
    // call. While text is being composed, the editing keys don't touch _text.
    if (event.down && !event.preventDefault && focused() && _composing.empty()) edit(event);
}

void TextInput::edit(const KeyEvent& event) {
    // std::minmax returns references, so begin and end follow _anchor and _caret whenever these
    // change.
    const auto [begin, end] = std::minmax(_anchor, _caret);
    // These two step over a whole surrogate pair: if it takes units 3 and 4, before(5) is 3 and
    // after(3) is 5. At the ends of the text they return the index unchanged, so Backspace and
    // Delete do nothing there.
    const auto before = [&](size_t i) {
        return i == 0 ? 0 : i - 1 - (i > 1 && isLowSurrogate(_text[i - 1]));
    };
    const auto after = [&](size_t i) {
        return i == _text.size() ? i : i + 1 + (i + 1 < _text.size() && isLowSurrogate(_text[i + 1]));
    };
    const auto move = [&](size_t index) { select(event.shift ? _anchor : index, index); };
    switch (event.code) {
        case Key::Left:
            // Without Shift, an arrow key collapses a selection to its end on that side instead of
            // moving one character further.
            return move(begin == end || event.shift ? before(_caret) : begin);
        case Key::Right:
            return move(begin == end || event.shift ? after(_caret) : end);
        case Key::Home:
            return move(0);
        case Key::End:
            return move(_text.size());
        case Key::Backspace:
            return replace(begin == end ? before(begin) : begin, end, {});
        case Key::Delete:
            return replace(begin, begin == end ? after(end) : end, {});
    }
    if (!event.control) return;
    Clipboard& clipboard = *_stage->clipboard;
    if (event.code == 'A') select(0, _text.size());
    if (event.code == 'V') insert(clipboard.read());
    if ((event.code != 'C' && event.code != 'X') || begin == end) return;
    clipboard.write(toUtf8(std::u16string_view(_text).substr(begin, end - begin)));
    if (event.code == 'X') replace(begin, end, {});
}

// Inserts typed text in place of the selection.
void TextInput::insert(const std::string& typed) {
    const std::u16string added = admitted(typed);
    // If nothing is allowed in, the selection stays, but the line is composed again to remove text
    // that was being composed.
    if (added.empty()) return compose();
    const auto [begin, end] = std::minmax(_anchor, _caret);
    replace(begin, end, added);
}

// Returns the part of `typed` that the field's limits allow in place of the selection.
std::u16string TextInput::admitted(const std::string& typed) const {
    const auto [begin, end] = std::minmax(_anchor, _caret);
    // The selection will be replaced, so its units count as free: with a limit of 10, 8 units of
    // text and 3 selected, there is room for 5. The inner minimum prevents an underflow when
    // setText() has exceeded the limit.
    const size_t room =
        _maxChars ? _maxChars - std::min(_maxChars, _text.size() - (end - begin)) : std::string::npos;
    std::u16string added;
    for (char32_t character : fromUtf8(typed)) {
        // A carriage return is not turned into a space but skipped below, so a pasted CR LF gives
        // one space, not two. The space must still pass the list of allowed characters.
        if (character == '\t' || (isLineBreak(character) && character != '\r')) character = ' ';
        const auto holds = [&](const auto& range) {
            return character >= range.first && character <= range.second;
        };
        if (character < ' ' || character == 0x7F) continue;
        if (!_allowed.empty() && std::ranges::none_of(_allowed, holds)) continue;
        const std::u16string units = toUtf16(toUtf8(character));
        // Stops before a character that doesn't fit completely, so the limit never splits a
        // surrogate pair.
        if (added.size() + units.size() > room) break;
        added += units;
    }
    return added;
}

void TextInput::replace(size_t begin, size_t end, std::u16string_view by) {
    if (begin == end && by.empty()) return;
    // Set before onChange, so that listeners can ask replaced() about this very change.
    _replaced = end - begin;
    _text.replace(begin, end - begin, by);
    select(begin + by.size(), begin + by.size());
    onChange.tell();  // called last, since listeners may change the text and the caret
}
