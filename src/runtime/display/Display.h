#pragma once
#include <optional>

#include "runtime/display/Clip.h"
#include "runtime/display/Image.h"
#include "runtime/display/Node.h"
#include "runtime/display/Shape.h"

// The nodes of the display list, except for text.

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

// A button with two pictures. The first one's area takes the clicks.
class SimpleButton : public NodeGroup {
public:
    SimpleButton(Ref<Node> up, Ref<Node> down);
    void pointer(const PointerEvent& event) override;

private:
    void show(bool pressed);
    Ref<Node> _up, _down;
};
