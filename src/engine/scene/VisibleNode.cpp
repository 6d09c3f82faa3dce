/*
 * Derives whether a node is really shown from its own flag and its parent's computed state, and
 * signals only actual changes.
 */
#include "engine/scene/VisibleNode.h"

#include "engine/scene/Group.h"

void VisibleNode::setVisible(bool visible) {
    if (visible == _visible) return;
    _visible = visible;
    // Listeners called here still see the old computedVisibility().
    visibilityChanged.execute(*this, visible);
    computeVisibility();
}

void VisibleNode::computeVisibility() {
    const bool computed = _visible && (!parent() || parent()->computedVisibility());
    if (computed == _computedVisibility) return;
    _computedVisibility = computed;
    computedVisibilityChanged.execute(*this, computed);
}

void VisibleNode::addedBelow(Group& ancestor) {
    // Comes before the base class's part, which therefore already finds the state that fits the
    // new parent.
    computeVisibility();
    AbstractSceneNode::addedBelow(ancestor);
}
void VisibleNode::removedBelow(Group& ancestor) {
    computeVisibility();
    AbstractSceneNode::removedBelow(ancestor);
}

Animated::Setter VisibleNode::animatedProperty(std::string_view path) {
    if (path != "visible") return AbstractSceneNode::animatedProperty(path);
    return [this](double on) { setVisible(on != 0); };
}
