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
Box intersect(const Box& a, const Box& b);  // empty where they do not meet
Box transform(const glm::dmat3& matrix, const Box& box);
glm::dvec2 transform(const glm::dmat3& matrix, glm::dvec2 point);

// Something on the 2D display list. Scaled, then turned clockwise about its own origin, then moved; its alpha
// multiplies down to the leaves.
class Node : public Tracked, public std::enable_shared_from_this<Node> {
public:
    double x = 0, y = 0, scaleX = 1, scaleY = 1;
    double rotation = 0;  // degrees
    double alpha = 1;
    bool visible = true;
    std::string name;
    std::function<void()> onClick;    // a press and a release on the same taker, here or below
    std::function<void()> eachFrame;  // while on the stage

    Node() = default;
    Node(const Node&) = delete;
    virtual ~Node();
    NodeGroup* parent() const { return _parent; }
    void removeFromParent();

    // Clips the node and all below it to the shape's fills. The shape is normally one of its children and
    // moves with it; without a parent it lies in the node's own units. While it serves as a mask it is never
    // drawn, and its colours, alpha and visibility mean nothing. An empty one hides everything.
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
    virtual Box contentBox() const = 0;  // in the node's own units; hidden children and masks counted
    glm::dmat3 matrix() const;           // own units to the parent's
    glm::dmat3 matrixToStage() const;
    glm::dmat3 matrixFrom(const Node& other) const;  // the other's own units to this node's
    glm::dvec2 toStage(glm::dvec2 own) const { return transform(matrixToStage(), own); }
    glm::dvec2 fromStage(glm::dvec2 stage) const;

    // Draws what the node shows, in its own units; the painter has applied its transform, alpha and mask.
    virtual void draw(Painter& painter) = 0;

    // Who takes a click at a point in the node's own units. Most leaves only cover what lies below them.
    struct Taker {
        Node* node = nullptr;
        bool covered = false;
    };
    virtual Taker takerAt(glm::dvec2 own) { return {nullptr, hit(own)}; }
    virtual bool hit(glm::dvec2 own) const { return contentBox().contains(own); }  // its own drawing
    virtual void pointer(const PointerEvent&) {}  // the taker of a press hears of it until the release

    // One step a shown frame, while on the stage.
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
    bool inputSelf = true;      // takes the clicks on what it holds but what takes none itself
    bool inputChildren = true;  // what is inside takes clicks itself; otherwise it only covers

    ~NodeGroup() override;
    void add(const Ref<Node>& child);
    void insert(const Ref<Node>& child, size_t index);  // moves it when it hangs elsewhere or here already;
                                                        // the index counts after its removal
    void remove(Node* child);
    void clear();
    int indexOf(const Node* child) const;  // -1 when it is not here
    size_t size() const { return _children.size(); }
    const Ref<Node>& child(size_t index) const { return _children.at(index); }
    const std::vector<Ref<Node>>& children() const { return _children; }

    Box contentBox() const override;
    void draw(Painter& painter) override;
    Taker takerAt(glm::dvec2 own) override;
    bool hit(glm::dvec2) const override { return false; }
    void gatherSteps(std::vector<Ref<Node>>& steps) override;

private:
    std::vector<Ref<Node>> _children;
};
