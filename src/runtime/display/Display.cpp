/*
 * Draws images by mapping a part given in layout units to the pixels behind it, and makes a button
 * by switching between two stacked pictures.
 */
#include "runtime/display/Display.h"

#include "runtime/display/Painter.h"
#include "runtime/display/Stage.h"

Box ImageNode::contentBox() const {
    if (image.empty()) return {};
    return source ? Box{0, 0, source->width, source->height} : image.units();
}

void ImageNode::draw(Painter& painter) {
    const Box target = contentBox();
    if (target.empty()) return;
    const Box from = source.value_or(target);
    const double density = image.density();
    // With density 2, a source 20 units wide reads 40 pixels but is still drawn 20 units wide.
    painter.image(image, {from.x * density, from.y * density, from.width * density, from.height * density},
                  target, tint, smooth);
}

SimpleButton::SimpleButton(Ref<Node> up, Ref<Node> down) : _up(std::move(up)), _down(std::move(down)) {
    inputChildren = false;
    add(_up);
    add(_down);
    show(false);
}

void SimpleButton::pointer(const PointerEvent& event) { show(event.phase != PointerEvent::Phase::Up); }

void SimpleButton::show(bool pressed) {
    _up->alpha = pressed ? 0 : 1;  // invisible, but still takes the clicks
    _down->visible = pressed;
}
