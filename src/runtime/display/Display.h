#pragma once
#include <optional>

#include "runtime/display/Clip.h"
#include "runtime/display/Image.h"
#include "runtime/display/Node.h"
#include "runtime/display/Shape.h"

// Together with the headers above, these are the common nodes of the display list, except for text.

class ImageNode : public Node {
public:
    Image image;
    std::optional<Box> source;  // the part to show, in layout units; nullopt for the whole image
    uint32_t tint = 0xFFFFFF;   // multiplies the colours
    bool smooth = true;

    ImageNode() = default;
    explicit ImageNode(Image image) : image(std::move(image)) {}
    Box contentBox() const override;
    void draw(Painter& painter) override;
};

// A button with two pictures. Only the area of the `up` picture takes clicks.
class SimpleButton : public NodeGroup {
public:
    SimpleButton(Ref<Node> up, Ref<Node> down);
    void pointer(const PointerEvent& event) override;

private:
    void show(bool pressed);
    Ref<Node> _up, _down;
};
