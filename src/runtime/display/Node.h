#pragma once
#include <functional>
#include <string>
#include <vector>

#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>

#include "runtime/base/Ref.h"

class NodeGroup;
class Painter;
class Shape;
struct PointerEvent;

struct Box {
    double x = 0, y = 0, width = 0, height = 0;
    bool empty() const { return !(width > 0 && height > 0); }
    bool contains(glm::dvec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    friend bool operator==(const Box&, const Box&) = default;
};
Box unite(const Box& a, const Box& b);      // an empty box adds nothing
Box intersect(const Box& a, const Box& b);  // empty if they don't overlap
Box transform(const glm::dmat3& matrix, const Box& box);
glm::dvec2 transform(const glm::dmat3& matrix, glm::dvec2 point);

// An element of the 2D display list. It is scaled, then rotated clockwise about its own origin, then moved.
// Its alpha also applies to its children.
class Node : public Tracked, public std::enable_shared_from_this<Node> {
public:
    double x = 0, y = 0, scaleX = 1, scaleY = 1;
    double rotation = 0;  // degrees
    double alpha = 1;
    bool visible = true;
    std::string name;
    std::function<void()> onClick;    // called when this node or a descendant is clicked
    std::function<void()> eachFrame;  // called in each frame while the node is on the stage

    Node() = default;
    Node(const Node&) = delete;
    virtual ~Node();
    NodeGroup* parent() const { return _parent; }
    void removeFromParent();

    // Clips the node and its descendants to the filled areas of the shape. The shape is normally a child of
    // the node and moves with it; a shape without a parent is placed in the node's own units. A shape that
    // serves as a mask is never drawn, and its colours, alpha and visibility have no effect. An empty shape
    // hides everything.
    void setMask(Ref<Shape> mask);
    const Ref<Shape>& mask() const { return _mask; }
    bool isMask() const { return _masks > 0; }
    bool insideMask(glm::dvec2 own) const;

    // The size of all content in the parent's units, never negative. Setting a size changes the scale, but
    // keeps its sign. It has no effect on a node without content.
    double width() const { return bounds().width; }
    double height() const { return bounds().height; }
    void setWidth(double width);
    void setHeight(double height);
    Box bounds() const;                  // in the parent's units
    virtual Box contentBox() const = 0;  // in the node's own units; includes hidden children and masks
    glm::dmat3 matrix() const;           // converts the node's own units to the parent's
    glm::dmat3 matrixToStage() const;
    glm::dmat3 matrixFrom(const Node& other) const;  // converts the other node's own units to this node's
    glm::dvec2 toStage(glm::dvec2 own) const { return transform(matrixToStage(), own); }
    glm::dvec2 fromStage(glm::dvec2 stage) const;

    // Draws what the node shows, in its own units; the painter has applied its transform, alpha and mask.
    virtual void draw(Painter& painter) = 0;

    // The result of a hit test at a point in the node's own units: the node that takes a click there.
    // `covered` is true if something is drawn at that point. It then hides the nodes behind it from the
    // click, even if it takes no clicks itself.
    struct ClickTarget {
        Node* node = nullptr;
        bool covered = false;
    };
    virtual ClickTarget clickTargetAt(glm::dvec2 own) { return {nullptr, hit(own)}; }
    // Returns whether the node's own drawing contains the point.
    virtual bool hit(glm::dvec2 own) const { return contentBox().contains(own); }
    virtual void pointer(const PointerEvent&) {}  // called on the node that took the press, until the release

    // In each frame, gatherSteps() collects the nodes on the stage that have something to do, and then step()
    // is called for each of them.
    virtual void gatherSteps(std::vector<Ref<Node>>& steps) {
        if (eachFrame) steps.push_back(shared_from_this());
    }
    virtual void step() {
        if (const auto call = eachFrame) call();
    }

private:
    friend class NodeGroup;
    NodeGroup* _parent = nullptr;
    Ref<Shape> _mask;
    int _masks = 0;  // number of nodes that use this one as their mask
};

class NodeGroup : public Node {
public:
    bool inputSelf = true;      // takes the clicks on children that don't take them themselves
    bool inputChildren = true;  // if false, children take no clicks but still cover what is below

    ~NodeGroup() override;
    void add(const Ref<Node>& child);
    // If the child already has a parent (even this group), it is removed there first. `index` is the child's
    // position afterwards.
    void insert(const Ref<Node>& child, size_t index);
    void remove(Node* child);
    void clear();
    int indexOf(const Node* child) const;  // -1 if it is no child of this group
    size_t size() const { return _children.size(); }
    const Ref<Node>& child(size_t index) const { return _children.at(index); }
    const std::vector<Ref<Node>>& children() const { return _children; }

    Box contentBox() const override;
    void draw(Painter& painter) override;
    ClickTarget clickTargetAt(glm::dvec2 own) override;
    bool hit(glm::dvec2) const override { return false; }
    void gatherSteps(std::vector<Ref<Node>>& steps) override;

private:
    std::vector<Ref<Node>> _children;
};
