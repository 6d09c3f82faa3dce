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
// Its alpha also applies to everything below it.
class Node : public Tracked, public std::enable_shared_from_this<Node> {
public:
    double x = 0, y = 0, scaleX = 1, scaleY = 1;
    double rotation = 0;  // degrees
    double alpha = 1;
    bool visible = true;
    std::string name;
    std::function<void()> onClick;    // after a press and release on the same node, this or one below it
    std::function<void()> eachFrame;  // called in each frame while the node is on the stage

    Node() = default;
    Node(const Node&) = delete;
    virtual ~Node();
    NodeGroup* parent() const { return _parent; }
    void removeFromParent();

    // Clips the node and all below it to the shape's fills. The shape is normally one of its children and
    // moves with it; without a parent it is in the node's own units. While it serves as a mask it is never
    // drawn, and its colours, alpha and visibility have no effect. An empty shape hides everything.
    void setMask(Ref<Shape> mask);
    const Ref<Shape>& mask() const { return _mask; }
    bool isMask() const { return _masks > 0; }
    bool insideMask(glm::dvec2 own) const;

    // The size of all content in the parent's units, never negative. Setting it scales from the unscaled size
    // and keeps the scale's sign; without content it has no effect.
    double width() const { return bounds().width; }
    double height() const { return bounds().height; }
    void setWidth(double width);
    void setHeight(double height);
    Box bounds() const;                  // in the parent's units
    virtual Box contentBox() const = 0;  // in the node's own units; includes hidden children and masks
    glm::dmat3 matrix() const;           // own units to the parent's
    glm::dmat3 matrixToStage() const;
    glm::dmat3 matrixFrom(const Node& other) const;  // the other's own units to this node's
    glm::dvec2 toStage(glm::dvec2 own) const { return transform(matrixToStage(), own); }
    glm::dvec2 fromStage(glm::dvec2 stage) const;

    // Draws what the node shows, in its own units; the painter has applied its transform, alpha and mask.
    virtual void draw(Painter& painter) = 0;

    // The result of a hit test at a point in the node's own units: the node that takes a click there. Most
    // leaves take none and only cover what is below them.
    struct ClickTarget {
        Node* node = nullptr;
        bool covered = false;
    };
    virtual ClickTarget clickTargetAt(glm::dvec2 own) { return {nullptr, hit(own)}; }
    virtual bool hit(glm::dvec2 own) const { return contentBox().contains(own); }  // on its own drawing
    virtual void pointer(const PointerEvent&) {}  // called on the node that took the press, until the release

    // One step per rendered frame, while on the stage.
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
    int _masks = 0;  // how many nodes it clips
};

class NodeGroup : public Node {
public:
    bool inputSelf = true;      // takes the clicks on children that don't take them themselves
    bool inputChildren = true;  // if false, children take no clicks but still cover what is below

    ~NodeGroup() override;
    void add(const Ref<Node>& child);
    // Moves the child if it already has a parent, this group included. The index counts after its removal.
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
