#pragma once
#include "runtime/display/Display.h"
#include "runtime/text/Text.h"

// A progress bar with text on its right. It is a node, not a view.
class UISimpleProgressBar2D : public NodeGroup {
public:
    UISimpleProgressBar2D() { add(_text); }
    void creat(const Ref<Node>& background, const Ref<Node>& bar);
    void setProgress(double current, uint32_t total);
    void setText(const std::string& key, uint32_t colour, uint32_t size);

private:
    const Ref<NodeGroup> _bar = make<NodeGroup>();
    const Ref<Shape> _mask = make<Shape>();
    const Ref<Label> _text = make<Label>();
};
