#pragma once
#include "screens/kit/PopUI.h"

class UIText;

// A dialog with an explanation and an OK button.
class DialogTipUI : public PopUI, public SingleView<DialogTipUI> {
public:
    explicit DialogTipUI(std::string content);  // `content` is a text key
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const std::string _content;
    Ref<UIText> _text;
};
