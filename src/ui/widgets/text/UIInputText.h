#pragma once
#include <regex>

#include "runtime/text/TextInput.h"
#include "ui/core/UIView.h"

// A line to type into, over everything that is drawn. Its owner fills, reads and limits the `textField`:
//
//     keyword->textField()->setMaxChars(12);
//     keyword->setDefaultTextFormat({.size = 20, .rgb = 0xEAE8D6});
//
// On phones the field floats above the screens, so it hides while its own takes no input.
class UIInputText : public UIView {
public:
    // Android: what the player makes of the text must match it somewhere, or is taken back.
    std::optional<std::wregex> inputLimitReg;

    const Ref<TextInput>& textField() const { return _textField; }  // there once the layout is read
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
