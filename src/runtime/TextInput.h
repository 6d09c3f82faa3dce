#pragma once
#include <functional>
#include <string>

#include "runtime/Stage.h"
#include "runtime/Text.h"

// A field to type into, one line. Indices and limits count UTF-16 units. Setting the text raises no onChange;
// setting the same text keeps the caret.
class TextInput : public Node {
public:
    enum class Align { Left, Center, Right };
    enum class Keyboard { Default, Number, Email, Url, Password };

    std::function<void()> onFocusIn, onFocusOut, onChange;
    std::function<void(KeyEvent&)> onKey;
    Align align = Align::Left;
    Keyboard keyboard = Keyboard::Default;
    bool editable = true;

    TextInput();
    ~TextInput() override;
    const std::string& text() const;
    void setText(const std::string& text);
    void setFormat(const TextFormat& format);
    void setMaxChars(int count);                   // 0: no limit
    void setRestrict(const std::string& allowed);  // characters and ranges "a-z", \uXXXX; empty: everything
    void setSize(double width, double height);
    int anchor() const;
    int caret() const;
    void select(int anchor, int caret);
    void focus();
    void blur();
    bool focused() const;

    Box contentBox() const override;
    void draw(Painter& painter) override;

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
