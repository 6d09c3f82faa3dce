#include "runtime/display/Stage.h"

Stage::Stage(int width, int height, double dpi, bool hasCursor)
    : _width(width), _height(height), _dpi(dpi), _hasCursor(hasCursor) {}

bool Stage::holds(const Node& node) const {
    const Node* top = &node;
    while (top->parent()) top = top->parent();
    return top == root.get();
}

void Stage::resize(int width, int height) {
    if (width == _width && height == _height) return;
    _width = width;
    _height = height;
    onResize.tell();
}

void Stage::activate(bool active) {
    if (active == _active) return;
    _active = active;
    (active ? onActivate : onDeactivate).tell();
}

bool Stage::turn(bool landscape) {
    OrientationEvent event{landscape};
    onOrientation.tell(event);
    return !event.cancelled;
}

Node* Stage::clickTargetAt(double x, double y) const {
    if (!root->visible) return nullptr;
    return root->clickTargetAt(root->fromStage({x, y})).node;
}

void Stage::pointer(const PointerEvent& event) {
    onPointer.tell(event);
    if (event.id != 0) return;
    if (event.phase == PointerEvent::Phase::Down) _pressed = clickTargetAt(event.x, event.y);
    if (!_pressed) return;
    const Ref<Node> target = _pressed->shared_from_this();
    guarded([&] { target->pointer(event); });
    if (event.phase != PointerEvent::Phase::Up) return;
    _pressed = nullptr;
    if (clickTargetAt(event.x, event.y) == target.get()) click(*target);
}

// Calls onClick of the node and then of its ancestors. Skips those that an earlier handler has removed from
// the stage, since their owners may be destroyed.
void Stage::click(Node& target) {
    std::vector<Ref<Node>> path;
    for (Node* node = &target; node; node = node->parent()) path.push_back(node->shared_from_this());
    for (const auto& node : path) {
        const auto call = node->onClick;
        if (call && holds(*node)) guarded(call);
    }
}

void Stage::frame() {
    root->gatherSteps(_steps);
    for (const auto& node : _steps) {
        if (holds(*node)) guarded([&] { node->step(); });
    }
    _steps.clear();
    onFrame.tell();
}
