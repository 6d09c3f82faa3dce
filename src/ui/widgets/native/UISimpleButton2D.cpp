/*
 * Shows either a clickable button or a node for the disabled state. creatButton() must come first,
 * since the other methods use its nodes.
 */
#include "ui/widgets/native/UISimpleButton2D.h"

#include "content/LT.h"

void UISimpleButton2D::creatButton(const Ref<Node>& up, const Ref<Node>& down, const Ref<Node>& disabled) {
    _button = make<SimpleButton>(up, down);
    _button->onClick = [this] { _click.tell(); };
    _disable = disabled;
    add(_button);
    add(_disable);
    setButtonDisable(false);
}

void UISimpleButton2D::setButtonDisable(bool disabled) {
    _button->visible = !disabled;
    _disable->visible = disabled;
}

void UISimpleButton2D::addText(const std::string& key, uint32_t colour, uint32_t size) {
    const auto text =
        make<Label>(LTString(key), TextFormat{.weight = 700, .size = double(size), .rgb = colour});
    text->x = (_button->width() - text->width()) / 2;
    text->y = (_button->height() - text->height()) / 2;
    // The text is added beside both nodes, so it stays visible when the button is disabled.
    add(text);
}
