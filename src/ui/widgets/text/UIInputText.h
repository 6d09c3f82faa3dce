#pragma once
#include <regex>

#include "runtime/text/TextInput.h"
#include "ui/core/UIView.h"

// A text field of one line, above everything that is drawn. Its owner fills, reads and limits the
// `textField`:
//
//     keyword->textField()->setMaxChars(12);
//     keyword->setDefaultTextFormat({.size = 20, .rgb = 0xEAE8D6});
//
// On phones the field is above all screens, so it is hidden while its own screen receives no input.
class UIInputText : public UIView {
public:
    // Only on Android: a change is undone if the new text contains no match for this expression.
    std::optional<std::wregex> inputLimitReg;

    const Ref<TextInput>& textField() const { return _textField; }  // null before setFromXml()
    void setDefaultTextFormat(TextFormat format, std::optional<TextInput::Align> align = {});

    void setFromXml(const XmlElement& element) override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void update(double dt) override;
    void updatePrimitive() override;

private:
    void onFocusIn();
    void onKey(KeyEvent& event);
    void checkText();
    bool isOnEffectiveLayer() const;

    Ref<TextInput> _textField;
    std::u16string _lastString;
};
