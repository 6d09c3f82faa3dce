/*
 * Shows the text of one key in a dialog whose OK button closes it through closeUI().
 */
#include "screens/kit/DialogTipUI.h"

#include "screens/kit/Kit.h"

const ScreenLayout DialogTipUI::Layout{
    LayoutName{"dialog_tip"}, {{"content", &DialogTipUI::_text}, {"onYesClicked", &DialogTipUI::closeUI}}};

DialogTipUI::DialogTipUI(std::string content) : _content(std::move(content)) { Layout.load(*this); }

void DialogTipUI::onBuilt() { _text->show(LTString(_content)); }
