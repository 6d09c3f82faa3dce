#pragma once
#include <optional>

#include "runtime/display/Clip.h"
#include "runtime/display/Image.h"
#include "runtime/display/Node.h"
#include "runtime/display/Shape.h"

// What hangs on the display list, text apart.

class ImageNode : public Node {
public:
    Image image;
    std::optional<Box> source;  // the part shown, in units; a nine-slice plate is nine nodes of one image
    uint32_t tint = 0xFFFFFF;   // multiplies the colours
    bool smooth = true;

    ImageNode() = default;
    explicit ImageNode(Image image) : image(std::move(image)) {}
    Box contentBox() const override;
    void draw(Painter& painter) override;
};

// Two pictures and a click, which counts on the first of them.
class SimpleButton : public NodeGroup {
public:
    SimpleButton(Ref<Node> up, Ref<Node> down);
    void pointer(const PointerEvent& event) override;

private:
    void show(bool pressed);
    Ref<Node> _up, _down;
};
