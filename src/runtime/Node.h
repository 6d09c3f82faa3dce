#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>

#include "runtime/EventLoop.h"
#include "runtime/Ref.h"

class NodeGroup;
class Painter;
class Shape;
typedef struct _cairo cairo_t;

struct Box {
    double x = 0, y = 0, width = 0, height = 0;
    bool empty() const { return width <= 0 || height <= 0; }
    bool contains(glm::dvec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
};
Box unite(const Box& a, const Box& b);  // an empty box adds nothing
Box transform(const glm::dmat3& matrix, const Box& box);

// Something on the 2D display list. Scaled, then turned clockwise about its own origin, then moved; its alpha
// multiplies that of all below it.
class Node : public Tracked, public std::enable_shared_from_this<Node> {
public:
    double x = 0, y = 0, scaleX = 1, scaleY = 1;
    double rotation = 0;  // degrees
    double alpha = 1;
    bool visible = true;
    std::string name;
    Ref<Shape> mask;  // clips the node and all below it; normally one of its children. Never drawn itself
    std::function<void()> onClick;    // a press and a release on the same taker, here or below
    std::function<void()> eachFrame;  // while on the stage

    virtual ~Node();
    NodeGroup* parent() const { return _parent; }
    void removeFromParent();

    // The size of all content in the parent's units, never negative. Setting it scales from the unscaled size
    // and keeps the scale's sign; without content it has no effect.
    double width() const;
    double height() const;
    void setWidth(double width);
    void setHeight(double height);
    Box bounds() const;                  // in the parent's units
    virtual Box contentBox() const = 0;  // in the node's own units, hidden children counted
    glm::dmat3 matrix() const;           // own units to the parent's
    glm::dmat3 matrixToStage() const;
    glm::dvec2 toStage(glm::dvec2 own) const;
    glm::dvec2 fromStage(glm::dvec2 stage) const;

    // For the painters. `draw` puts the node's own drawing on the screen, `paint` the same through Cairo into
    // an image; neither applies the node's own transform, alpha or mask.
    virtual void draw(Painter& painter) = 0;
    virtual void paint(cairo_t* canvas) = 0;
    virtual bool hit(glm::dvec2 own) const;  // is the node's own drawing there?

private:
    friend class NodeGroup;
    NodeGroup* _parent = nullptr;
};

class NodeGroup : public Node {
public:
    bool inputSelf = true;      // its own drawing takes clicks
    bool inputChildren = true;  // what is inside takes clicks itself; otherwise it only covers

    ~NodeGroup() override;
    void add(const Ref<Node>& child) { insert(child, _children.size()); }
    void insert(const Ref<Node>& child,
                size_t index);  // moves it when it hangs elsewhere; counts after its removal
    void remove(Node* child);
    void clear();
    int indexOf(const Node* child) const;  // -1 when it is not here
    size_t size() const { return _children.size(); }
    const Ref<Node>& child(size_t index) const { return _children.at(index); }
    const std::vector<Ref<Node>>& children() const { return _children; }

    Box contentBox() const override;
    void draw(Painter& painter) override;
    void paint(cairo_t* canvas) override;

private:
    std::vector<Ref<Node>> _children;
};
