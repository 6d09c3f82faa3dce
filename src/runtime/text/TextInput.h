#pragma once
#include <string>

#include "runtime/display/Stage.h"
#include "runtime/text/Text.h"

// A text field with one line. Indices and limits count UTF-16 units. Limits apply only to text that the
// player types, pastes or composes, not to setText(). Only such input raises onChange. The field gets the
// focus when it is pressed, and loses it when the player presses elsewhere, or when it is hidden or removed.
class TextInput : public Node {
public:
    enum class Align { Left, Center, Right };

    Listeners<> onFocusIn, onFocusOut, onChange;
    // Called before the field handles the key; preventDefault makes the field ignore it.
    Listeners<KeyEvent&> onKey;
    bool editable = true;
    bool holdsFocus = false;  // keeps the focus even if the player presses elsewhere

    ~TextInput() override;
    std::string text() const;               // as the player sees it, including what is still being composed
    void setText(const std::string& text);  // the caret stays if the text is the same
    void setFormat(const TextFormat& format);
    void setAlign(Align align);
    void setMaxChars(size_t count) { _maxChars = count; }  // 0: no limit
    void setRestrict(const std::string& allowed);  // allowed characters, such as "a-z\u00B7"; empty: all
    void setSize(double width, double height);     // 0: as large as the text
    // Puts the field above everything else, on these pixels of the stage.
    void setViewport(const Box& pixels);

    size_t caret() const { return _caret; }
    size_t replaced() const { return _replaced; }  // number of UTF-16 units that the last change removed
    void select(size_t anchor, size_t caret);
    void focus();
    void blur();
    bool focused() const { return _stage.get() != nullptr; }

    Box contentBox() const override;
    void draw(Painter& painter) override;
    ClickTarget clickTargetAt(glm::dvec2 own) override;
    void pointer(const PointerEvent& event) override;

private:
    void compose();
    size_t caretShown() const;
    double place(size_t index) const;  // the x position before the character with this index
    size_t indexAt(double x) const;

    bool takesText(const Stage& stage) const;
    bool losesFocus();
    void frame();
    void pressed(const PointerEvent& event);
    void key(KeyEvent& event);
    void typed(const TextEvent& event);
    void edit(const KeyEvent& event);
    void insert(const std::string& typed);
    std::u16string admitted(const std::string& typed) const;
    void replace(size_t begin, size_t end, std::u16string_view by);

    std::u16string _text, _composing, _shown;
    std::string _dropped;  // text that was being composed when setText() was called
    size_t _anchor = 0, _caret = 0, _maxChars = 0, _replaced = 0;
    std::vector<std::pair<char32_t, char32_t>> _allowed;  // ranges of characters: first and last
    TextFormat _format;
    Align _align = Align::Left;
    double _width = 0, _height = 0, _left = 0;
    Ref<TextLine> _line;  // null without text
    CachedDrawing _picture;
    bool _caretDrawn = false;
    int64_t _since = 0;  // when the caret last moved
    Weak<Stage> _stage;  // null without the focus
};
