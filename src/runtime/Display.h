#pragma once
#include <array>
#include <optional>
#include <vector>

#include "runtime/Image.h"
#include "runtime/Node.h"

// What hangs on the display list, text apart.

class ImageNode : public Node {
public:
    Image image;
    std::optional<Box> source;  // the part shown; a nine-slice plate is nine nodes of one image
    uint32_t tint = 0xFFFFFF;   // multiplies the colours
    bool smooth = true;

    ImageNode() = default;
    explicit ImageNode(Image image) : image(std::move(image)) {}
    Box contentBox() const override;
    void draw(Painter& painter) override;
    void paint(cairo_t* canvas) override;
};

// Vector drawing. Fills follow the non-zero rule; strokes lie centred on the path and are at least one pixel
// wide.
class Shape : public Node {
public:
    void clear();
    void beginFill(uint32_t rgb, double alpha = 1);
    void endFill();  // closes what is filled and stroked
    void line(double width, uint32_t rgb, double alpha = 1);
    void noLine();
    void moveTo(double x, double y);  // the pen stays where it is when a fill begins
    void lineTo(double x, double y);
    void quadTo(double controlX, double controlY, double x, double y);
    void cubicTo(double x1, double y1, double x2, double y2, double x, double y);
    void rect(double x, double y, double width, double height);
    void roundRect(double x, double y, double width, double height, double radius);
    void roundRect(double x, double y, double width, double height,
                   std::array<double, 4> radii);  // from top left
    void circle(double x, double y, double radius);
    void ellipse(double x, double y, double width, double height);
    void polygon(const std::vector<glm::dvec2>& points);

    Box drawnBounds() const;  // strokes included
    Box contentBox() const override { return drawnBounds(); }
    void draw(Painter& painter) override;
    void paint(cairo_t* canvas) override;
    bool hit(glm::dvec2 own) const override;  // the filled area, also where the fill is transparent

    struct Segment {
        enum class Kind : uint8_t { Move, Line, Cubic, Close } kind;
        glm::dvec2 a, b, to;
    };
    struct Part {
        std::vector<Segment> path;
        std::optional<uint32_t> fill, stroke;
        double fillAlpha = 1, strokeAlpha = 1, strokeWidth = 0;
    };
    const std::vector<Part>& parts() const { return _parts; }
    uint32_t version() const { return _version; }  // changes with the drawing

private:
    Part& part();
    std::vector<Part> _parts;
    bool _fresh = true;
    glm::dvec2 _pen{0, 0};
    uint32_t _version = 0;
};

// Two pictures and a click.
class SimpleButton : public NodeGroup {
public:
    SimpleButton(Ref<Node> up, Ref<Node> down);
    void setPressed(bool pressed);

private:
    Ref<Node> _up, _down;
};

// Artwork that moves: frames from 1, one step a shown frame, from its creation on and round again.
class Clip : public NodeGroup {
public:
    explicit Clip(int frames) : _frames(frames) {}
    int frames() const { return _frames; }
    int frame() const { return _frame; }
    bool playing() const { return _playing; }
    void play() { _playing = true; }
    void stop() { _playing = false; }
    void goTo(int frame);  // the nearest there is; playing goes on or not, as before
    void onFrame(int frame, std::function<void()> action);  // each time that frame is shown
    Ref<Node> layer(const std::string& name) const;         // null when there is none
    void step();

private:
    void show(int frame);
    int _frames, _frame = 1;
    bool _playing = true;
    std::vector<std::pair<int, std::function<void()>>> _actions;
};
