/*
 * Advances artwork frame by frame and runs the actions attached to the frame shown.
 */
#include "runtime/Clip.h"

#include <algorithm>

void Clip::goTo(int frame) { show(std::clamp(frame, 1, _frames)); }

void Clip::onFrame(int frame, std::function<void()> action) {
    _actions.emplace_back(frame, std::move(action));
}

Ref<Node> Clip::layer(const std::string& name) const {
    const auto found = std::find_if(children().begin(), children().end(),
                                    [&](const auto& child) { return child->name == name; });
    return found == children().end() ? nullptr : *found;
}

void Clip::gatherSteps(std::vector<Ref<Node>>& steps) {
    steps.push_back(shared_from_this());
    for (const auto& child : children()) child->gatherSteps(steps);
}

void Clip::step() {
    // With 3 frames, 1 leads to 2, 2 to 3, and 3 % 3 + 1 back to 1.
    if (_playing) show(_frame % _frames + 1);
    Node::step();
}

void Clip::show(int frame) {
    _frame = frame;
    // The copy keeps the loop valid when an action calls onFrame; what it adds runs from the next
    // showing on.
    const auto actions = _actions;
    for (const auto& [when, action] : actions) {
        if (when == frame) action();
    }
}
