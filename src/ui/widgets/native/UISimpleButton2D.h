#pragma once
#include "runtime/display/Display.h"
#include "runtime/display/Stage.h"

// A button that stands in a rich text, outside the views. It takes clicks from the stage.
class UISimpleButton2D : public NodeGroup {
public:
    void creatButton(const Ref<Node>& up, const Ref<Node>& down, const Ref<Node>& disabled);
    void setButtonDisable(bool disabled);
    void addText(const std::string& key, uint32_t colour, uint32_t size);  // in its middle

    void addClickEventListener(Callback<> listener) { _click.add(std::move(listener)); }
    void removeClickEventListener(const Callback<>& listener) { _click.remove(listener); }

private:
    Ref<SimpleButton> _button;
    Ref<Node> _disable;
    Listeners<> _click;
};
