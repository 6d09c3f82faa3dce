/*
 * Keeps the tree of scene nodes, their controllers and their world matrices. setParent() changes
 * the tree and then notifies the moved node and what is below it, which is how controllers and
 * cameras learn that they have entered or left a scene. World matrices are handled apart from
 * this: SceneNodeUtils passes them down from a group, and a node inverts its own only on demand.
 */
#include "engine/scene/AbstractSceneNode.h"

#include <algorithm>
#include <map>

#include "engine/scene/Scene.h"

AbstractSceneNode::AbstractSceneNode(std::string_view type) {
    static uint32_t made = 0;
    name = std::string(type) + "_" + std::to_string(++made);
}

AbstractSceneNode::~AbstractSceneNode() {
    // Controllers hold plain pointers to their targets, so a node must take itself off their lists
    // before it goes.
    for (const auto& controller : _controllers) std::erase(controller->_targets, this);
}

AbstractSceneNode& AbstractSceneNode::root() const {
    const AbstractSceneNode* top = this;
    while (top->_parent) top = top->_parent;
    return const_cast<AbstractSceneNode&>(*top);
}
Scene* AbstractSceneNode::scene() const { return dynamic_cast<Scene*>(&root()); }

void AbstractSceneNode::setParent(Group* parent) {
    if (parent == _parent) return;
    if (parent && dynamic_cast<Scene*>(this)) throw Error("A scene cannot be the child of a group.");
    // Leaving the old group may drop the last other reference, so this one keeps the node alive
    // until the end.
    const auto self = shared_from_this();
    // `_parent` is already null when the removal is announced, so scene() returns null in the
    // handlers. The old group is passed to them because the node no longer leads to it.
    if (Group* const left = std::exchange(_parent, nullptr)) {
        std::erase(left->_children, self);
        removedBelow(*left);
        left->bubbleSignal(&Group::descendantRemoved, *this, *left);
    }
    if (!parent) return;
    _parent = parent;
    parent->_children.push_back(self);
    addedBelow(*parent);
    parent->bubbleSignal(&Group::descendantAdded, *this, *parent);
}

void AbstractSceneNode::place(dvec3 Placement::* part, int axis, double value) {
    Placement placement = decompose(transform);
    (placement.*part)[axis] = value;
    transform = compose(placement);
}

AbstractSceneNode& AbstractSceneNode::addController(Ref<Controller> controller) {
    // The node is listed before targetAdded() is called, since a FrameController searches
    // targets() for a scene there.
    controller->_targets.push_back(this);
    _controllers.push_back(controller);
    controller->targetAdded(*this);
    controllerAdded.execute(*this, *controller);
    return *this;
}

AbstractSceneNode& AbstractSceneNode::removeController(const Ref<Controller>& controller) {
    const auto found = std::find(_controllers.begin(), _controllers.end(), controller);
    if (found == _controllers.end()) throw Error("The controller is not on the node.");
    // The last controller fills the gap, so the order can change: removing A from A, B, C leaves
    // C, B. `kept` holds the controller even if `controller` refers to this slot.
    const auto kept = std::exchange(*found, _controllers.back());
    _controllers.pop_back();
    std::erase(kept->_targets, this);
    kept->targetRemoved(*this);
    controllerRemoved.execute(*this, *kept);
    return *this;
}

Ref<AbstractSceneNode> AbstractSceneNode::cloneNode() { throw Error("Must be overriden"); }

Ref<AbstractSceneNode> AbstractSceneNode::clone() {
    const auto copy = cloneNode();
    std::map<Ref<Controller>, Ref<Controller>> copies;  // a controller shared by several nodes is copied once
    const auto carryOver = [&copies](auto& self, AbstractSceneNode& from, AbstractSceneNode& to) -> void {
        for (const auto& controller : from._controllers) {
            const auto [known, fresh] = copies.try_emplace(controller);
            // A null result stays in the map too, so forClone() runs once per controller, however
            // many nodes share it.
            if (fresh) known->second = controller->forClone(controller);
            if (known->second) to.addController(known->second);
        }
        const auto* source = dynamic_cast<Group*>(&from);
        const auto* target = dynamic_cast<Group*>(&to);
        if (!source || !target) return;
        // Both trees are walked in step, so controllers reach the right copies only if cloneNode()
        // keeps the order of the children.
        for (size_t i = 0; i < std::min(source->numChildren(), target->numChildren()); ++i) {
            self(self, *source->children()[i], *target->children()[i]);
        }
    };
    carryOver(carryOver, *this, *copy);
    return copy;
}

const mat4& AbstractSceneNode::getWorldToLocalTransform() const {
    // Both counters start at 0 and both matrices as the identity, so the inverse is already right
    // before the first placement.
    if (_inverted != _matrixRevision) {
        _worldToLocal = glm::inverse(_localToWorld);
        _inverted = _matrixRevision;
    }
    return _worldToLocal;
}

vec3 AbstractSceneNode::localToWorld(vec3 point, bool skipTranslation) const {
    // `!skipTranslation` becomes a w of 1 or 0. With 0 the matrix's translation column has no
    // effect, which suits directions.
    return vec3(_localToWorld * vec4(point, !skipTranslation));
}
vec3 AbstractSceneNode::worldToLocal(vec3 point, bool skipTranslation) const {
    return vec3(getWorldToLocalTransform() * vec4(point, !skipTranslation));
}

void AbstractSceneNode::setLocalToWorld(const mat4& matrix) {
    _localToWorld = matrix;
    ++_matrixRevision;
}

void SceneNodeUtils::setLocalToWorld(AbstractSceneNode* node, const mat4& matrix) {
    if (const auto* group = dynamic_cast<Group*>(node)) {
        for (const auto& child : group->children()) placeBelow(*child, matrix);
    } else if (node) {
        node->setLocalToWorld(matrix);
    }
}

void SceneNodeUtils::placeBelow(AbstractSceneNode& child, const mat4& parent) {
    const auto* visible = dynamic_cast<VisibleNode*>(&child);
    // The walk stops at a hidden node, so it and its descendants keep their previous world
    // matrices.
    if (visible && !visible->computedVisibility()) return;
    child.setLocalToWorld(parent * child.transform);
    if (const auto* group = dynamic_cast<Group*>(&child)) {
        for (const auto& below : group->children()) placeBelow(*below, child._localToWorld);
    }
}
