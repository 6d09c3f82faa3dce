/*
 * Keeps an ordered list of children and passes news about them through the tree. Additions and
 * removals both run through the child's setParent(), so that the child's parent and the list
 * change together. addedBelow() and removedBelow() carry the event down to the nodes inside a
 * moved branch, while bubbleSignal() carries it up, correcting the descendant count of each
 * ancestor on the way. Visibility flows down as well.
 */
#include "engine/scene/Group.h"

#include <algorithm>

#include "engine/resource/SceneLoader.h"
#include "engine/scene/Mesh.h"

Group::Group(const std::vector<Ref<AbstractSceneNode>>& children) : Group() {
    for (const auto& child : children) addChild(child);
}

Group::~Group() {
    // Another Ref may keep a child alive after the group is gone, so its link to this group must
    // not dangle.
    for (const auto& child : _children) child->_parent = nullptr;
}

Group& Group::addChildAt(const Ref<AbstractSceneNode>& node, size_t position) {
    if (!node) throw Error("Parameter 'scene' must not be null.");
    if (node->parent() == this) return *this;
    node->setParent(this);
    // setParent() has put the node last, so rotating the tail moves it into place: adding D at 1
    // to A B C gives A B C D, then A D B C. A position past the end leaves it last. A node that
    // was already a child has returned above and keeps its old place.
    const auto place = std::min(position, _children.size() - 1);
    std::rotate(_children.begin() + place, _children.end() - 1, _children.end());
    return *this;
}

Group& Group::removeChild(const Ref<AbstractSceneNode>& node) {
    const int position = getChildIndex(node);
    // Turns "not found" into an index past the end, so that removeChildAt() reports the error.
    return removeChildAt(position < 0 ? _children.size() : position);
}

Group& Group::removeChildAt(size_t position) {
    if (position >= _children.size()) throw Error("The scene node is not a child of the caller.");
    _children[position]->setParent(nullptr);
    return *this;
}

// The loop ends because setParent(nullptr) takes the child out of `_children`.
Group& Group::removeAllChildren() {
    while (!_children.empty()) _children.back()->setParent(nullptr);
    return *this;
}

Ref<AbstractSceneNode> Group::getChildAt(size_t position) const {
    return position < _children.size() ? _children[position] : nullptr;
}

int Group::getChildIndex(const Ref<AbstractSceneNode>& node) const {
    if (!node) throw Error("The 'child' parameter cannot be null.");
    const auto found = std::find(_children.begin(), _children.end(), node);
    return found == _children.end() ? -1 : static_cast<int>(found - _children.begin());
}

Ref<AbstractSceneNode> Group::getChildByName(std::string_view name) const {
    const auto found = std::find_if(_children.begin(), _children.end(),
                                    [&](const auto& child) { return child->name == name; });
    return found == _children.end() ? nullptr : *found;
}

std::vector<Ref<Mesh>> Group::cast(vec3 origin, vec3 direction, double maxDistance) const {
    std::vector<std::pair<double, Ref<Mesh>>> hits;
    for (const auto& mesh : getDescendantsByType<Mesh>()) {
        const double distance = mesh->cast(origin, direction, maxDistance);
        if (distance >= 0) hits.emplace_back(distance, mesh);
    }
    // Stable, so meshes at equal distance, such as 0 for an origin inside several boxes, keep
    // their tree order.
    std::stable_sort(hits.begin(), hits.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Ref<Mesh>> meshes;
    for (const auto& hit : hits) meshes.push_back(hit.second);
    return meshes;
}

Ref<AbstractSceneNode> Group::cloneNode() {
    const auto copy = make<Group>();
    copy->name = name;
    copy->transform = transform;
    for (const auto& child : _children) copy->addChild(child->cloneNode());
    // Skips a file that includes itself, since cloning it would never end.
    for (const auto& loader : _awaited) {
        if (loader->data().get() != &root()) copy->addLoader(loader);
    }
    return copy;
}

void Group::addedBelow(Group& ancestor) {
    computeVisibility();
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->addedBelow(ancestor);
    AbstractSceneNode::addedBelow(ancestor);
}

void Group::removedBelow(Group& ancestor) {
    // Settled before the children are told, so they see this group's new state.
    computeVisibility();
    for (size_t i = _children.size(); i-- > 0;) _children[i]->removedBelow(ancestor);
    AbstractSceneNode::removedBelow(ancestor);
}

void Group::computeVisibility() {
    const bool before = computedVisibility();
    VisibleNode::computeVisibility();
    // Children need a new result only if this one flipped, so the walk stops here otherwise.
    if (computedVisibility() == before) return;
    for (const auto& child : _children) {
        if (auto* node = dynamic_cast<VisibleNode*>(child.get())) node->computeVisibility();
    }
}

void Group::bubbleSignal(Signal<Group&, AbstractSceneNode&> Group::* signal, AbstractSceneNode& node,
                         Group& group) {
    const auto* below = dynamic_cast<const Group*>(&node);
    // A moved branch counts as a whole: a group with 3 descendants changes every ancestor's count
    // by 4.
    const size_t count = 1 + (below ? below->_numDescendants : 0);
    for (Group* above = this; above; above = above->parent()) {
        // `-count` wraps around, but so does the unsigned sum: 10 plus -4 gives 6. Each count is
        // corrected before its own group's handlers run.
        above->_numDescendants += signal == &Group::descendantAdded ? count : -count;
        (above->*signal).execute(group, node);
    }
}
