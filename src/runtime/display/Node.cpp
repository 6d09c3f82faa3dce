/*
 * Links the nodes of the display list into a tree and answers where they lie and what a click
 * hits. Geometry starts in matrix(), from a node's scale, rotation and position; the conversions
 * to the stage or between nodes multiply these matrices along the parent pointers. No result is
 * stored, so a changed field takes effect at the next call. A group holds references to its
 * children, while a child points back with a plain pointer that the group must set and reset
 * together with its list.
 */
#include "runtime/display/Node.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/constants.hpp>
#include <glm/matrix.hpp>

#include "runtime/base/Error.h"
#include "runtime/display/Painter.h"
#include "runtime/display/Shape.h"

Box unite(const Box& a, const Box& b) {
    // Without these exits, the default box at 0, 0 from which contentBox() starts would stretch
    // the result to the origin.
    if (a.empty()) return b;
    if (b.empty()) return a;
    const double x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

Box intersect(const Box& a, const Box& b) {
    const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0, std::min(a.x + a.width, b.x + b.width) - x),
            std::max(0.0, std::min(a.y + a.height, b.y + b.height) - y)};
}

glm::dvec2 transform(const glm::dmat3& m, glm::dvec2 p) {
    return {m[0][0] * p.x + m[1][0] * p.y + m[2][0], m[0][1] * p.x + m[1][1] * p.y + m[2][1]};
}

Box transform(const glm::dmat3& m, const Box& box) {
    // The box may be rotated. Its new width is the sum of the widths that two adjacent sides now cover; the
    // same for the height.
    const double ax = m[0][0] * box.width, bx = m[1][0] * box.height;
    const double ay = m[0][1] * box.width, by = m[1][1] * box.height;
    const glm::dvec2 corner = transform(m, glm::dvec2{box.x, box.y});
    // A quarter turn of a box of 40 by 20 at 0, 0 has bx = -20 and ay = 40, so the result starts
    // at x = -20 and is 20 wide and 40 high.
    return {corner.x + std::min(ax, 0.0) + std::min(bx, 0.0),
            corner.y + std::min(ay, 0.0) + std::min(by, 0.0), std::abs(ax) + std::abs(bx),
            std::abs(ay) + std::abs(by)};
}

// Lowers the mask's count, so that a shape that outlives this node is no longer held to be its
// mask.
Node::~Node() { setMask(nullptr); }

void Node::removeFromParent() {
    if (_parent) _parent->remove(this);
}

void Node::setMask(Ref<Shape> mask) {
    if (mask) ++mask->_masks;
    if (_mask) --_mask->_masks;
    _mask = std::move(mask);
}

bool Node::insideMask(glm::dvec2 own) const {
    if (!_mask) return true;
    const glm::dmat3 matrix = matrixFrom(*_mask);
    return glm::determinant(matrix) != 0 && _mask->hit(transform(glm::inverse(matrix), own));
}

void Node::setWidth(double width) {
    const Box box = contentBox();
    if (!box.empty()) scaleX = std::copysign(width / box.width, scaleX);
}

void Node::setHeight(double height) {
    const Box box = contentBox();
    if (!box.empty()) scaleY = std::copysign(height / box.height, scaleY);
}

Box Node::bounds() const { return transform(matrix(), contentBox()); }

glm::dmat3 Node::matrix() const {
    double cos = 1, sin = 0;
    if (rotation != 0) {
        // Quarter turns must be exact: only then can painters move a picture to whole pixels, and use a mask
        // as a simple rectangle.
        const double quarter = rotation / 90;
        if (quarter == std::round(quarter)) {
            constexpr int Cos[]{1, 0, -1, 0};
            // -90 degrees are -1 quarter; adding 4 makes the index 3, so cos = 0 and sin = Cos[2]
            // = -1.
            const int turn = static_cast<int>(std::fmod(quarter, 4) + 4) % 4;
            cos = Cos[turn], sin = Cos[(turn + 3) % 4];
        } else {
            const double angle = rotation * glm::pi<double>() / 180;
            cos = std::cos(angle), sin = std::sin(angle);
        }
    }
    return {cos * scaleX, sin * scaleX, 0, -sin * scaleY, cos * scaleY, 0, x, y, 1};
}

glm::dmat3 Node::matrixToStage() const {
    glm::dmat3 result = matrix();
    for (const Node* node = _parent; node; node = node->_parent) result = node->matrix() * result;
    return result;
}

glm::dmat3 Node::matrixFrom(const Node& other) const {
    glm::dmat3 result = other.matrix();
    const Node* above = other._parent;
    for (; above && above != this; above = above->_parent) result = above->matrix() * result;
    // Either the walk ended at this node, or the other node has no parent and is placed directly
    // in this node's units. Otherwise the walk reached the root, and the result must be brought
    // back from the stage.
    const bool below = above == this || !other._parent;
    return below ? result : glm::inverse(matrixToStage()) * result;
}

glm::dvec2 Node::fromStage(glm::dvec2 stage) const { return transform(glm::inverse(matrixToStage()), stage); }

NodeGroup::~NodeGroup() { clear(); }

void NodeGroup::add(const Ref<Node>& child) {
    // A child that is already here leaves its slot first: with three children, adding the first
    // again means index 2.
    insert(child, _children.size() - (child && child->_parent == this ? 1 : 0));
}

void NodeGroup::insert(const Ref<Node>& added, size_t index) {
    const Ref<Node> child = added;  // a copy, since `added` may refer into the list that changes now
    if (!child) throw Error("[NodeGroup] cannot add a null pointer");
    // A loop in the tree would make the walks along the parents endless.
    for (const Node* node = this; node; node = node->_parent) {
        if (node == child.get())
            throw Error("[NodeGroup] a node cannot be added to itself or to its descendants");
    }
    // Checked before the removal, so that an error leaves both groups as they were.
    if (index > _children.size() - (child->_parent == this ? 1 : 0)) {
        throw Error("[NodeGroup] cannot insert at index " + std::to_string(index) + " of " +
                    std::to_string(_children.size()) + " children");
    }
    child->removeFromParent();
    child->_parent = this;
    _children.insert(_children.begin() + static_cast<std::ptrdiff_t>(index), child);
}

void NodeGroup::remove(Node* child) {
    const int index = indexOf(child);
    if (index < 0) return;
    child->_parent = nullptr;
    // Keeps the child alive until the end of this function, since its destructor may call this group.
    const Ref<Node> last = std::move(_children[index]);
    _children.erase(_children.begin() + index);
}

void NodeGroup::clear() {
    for (const auto& child : _children) child->_parent = nullptr;
    // Releases the children at the end of the function, when the group is already empty, so that a
    // destructor that calls the group finds a consistent list.
    const auto last = std::move(_children);
    _children.clear();
}

int NodeGroup::indexOf(const Node* child) const {
    if (!child || child->_parent != this) return -1;
    const auto found = std::find_if(_children.begin(), _children.end(),
                                    [&](const auto& node) { return node.get() == child; });
    return static_cast<int>(found - _children.begin());
}

Box NodeGroup::contentBox() const {
    Box box;
    for (const auto& child : _children) box = unite(box, child->bounds());
    return box;
}

void NodeGroup::draw(Painter& painter) {
    for (const auto& child : _children) painter.child(*child);
}

Node::ClickTarget NodeGroup::clickTargetAt(glm::dvec2 own) {
    bool covered = hit(own);
    // The last child is drawn last and lies on top, so it is asked first.
    for (size_t i = _children.size(); i-- > 0;) {
        Node& child = *_children[i];
        if (!child.visible || child.isMask()) continue;
        const glm::dmat3 matrix = child.matrix();
        if (glm::determinant(matrix) == 0) continue;
        const glm::dvec2 inside = transform(glm::inverse(matrix), own);
        if (!child.insideMask(inside)) continue;
        const ClickTarget target = child.clickTargetAt(inside);
        if (target.node && inputChildren) return target;
        covered |= target.node || target.covered;
    }
    // The group takes the click itself if something in it was hit but no child took it, or if
    // inputChildren is false.
    if (covered && inputSelf) return {this, true};
    return {nullptr, covered};
}

void NodeGroup::gatherSteps(std::vector<Ref<Node>>& steps) {
    Node::gatherSteps(steps);
    for (const auto& child : _children) child->gatherSteps(steps);
}
