#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "runtime/base/Revision.h"
#include "runtime/display/Node.h"

// Vector drawing. Fills follow the non-zero rule; strokes are centred on the path and at least one pixel
// wide. A new fill or line style begins a new path at the pen's position.
class Shape : public Node {
public:
    struct Colour {
        uint32_t rgb;
        double alpha;
    };
    struct Segment {
        enum class Kind : uint8_t { Move, Line, Cubic, Close } kind;
        glm::dvec2 a, b, to;
    };
    struct Part {  // one path with its colours
        std::vector<Segment> path;
        std::optional<Colour> fill, stroke;
        double width = 0;                      // width of the stroke
        std::optional<Box> rectangle() const;  // nullopt if the path isn't an upright rectangle
    };
    struct Outline {  // a piece of a path, with its curves converted to lines
        std::vector<glm::dvec2> points;
        bool closed = false;
        std::vector<uint16_t> triangles;  // indices of `points`; they fill the outline without overlapping
        bool crosses = false;             // may cross itself, and therefore has no triangles
    };

    void clear();
    void beginFill(uint32_t rgb, double alpha = 1);
    void endFill();  // closes the path, so that its stroke is closed, too
    void line(double width, uint32_t rgb, double alpha = 1);
    void noLine();
    void moveTo(double x, double y);
    void lineTo(double x, double y);
    void quadTo(double controlX, double controlY, double x, double y);
    void cubicTo(double x1, double y1, double x2, double y2, double x, double y);
    void rect(double x, double y, double width, double height);
    void roundRect(double x, double y, double width, double height, double radius);
    // The radii begin at the top left corner and run clockwise.
    void roundRect(double x, double y, double width, double height, std::array<double, 4> radii);
    void circle(double x, double y, double radius);
    // Draws the ellipse that touches all sides of a rectangle. x and y are its top left corner.
    void ellipse(double x, double y, double width, double height);
    void polygon(std::span<const glm::dvec2> points);
    // path() draws with a list of these commands. Each one takes the coordinates of its points, control
    // points first.
    enum Command : int { MoveTo = 1, LineTo = 2, QuadTo = 3, CubicTo = 4 };
    void path(std::span<const int> commands, std::span<const double> coordinates);

    Box drawnBounds() const;  // including strokes
    Box contentBox() const override { return drawnBounds(); }
    void draw(Painter& painter) override;
    bool hit(glm::dvec2 own) const override;  // true within the filled area, even if the fill is transparent

    const std::vector<Part>& parts() const { return _parts; }
    const Revision& revision() const { return _revision; }  // changes with the parts
    // Returns the outlines of each part. They deviate from the true curves by at most a quarter of a pixel,
    // at `scale` pixels per unit.
    const std::vector<std::vector<Outline>>& outlines(double scale) const;

private:
    void segment(Segment::Kind kind, glm::dvec2 to, glm::dvec2 a = {}, glm::dvec2 b = {});
    void close();
    void changed();

    std::vector<Part> _parts;
    std::optional<Colour> _fill, _stroke;
    double _width = 0;
    glm::dvec2 _pen{0, 0};
    bool _newPart = true;  // the next segment begins a new part
    bool _newPath = true;  // the next segment begins a new piece of path, at the pen

    Revision _revision;
    mutable std::optional<Box> _bounds;
    mutable std::vector<std::vector<Outline>> _outlines;
    mutable double _outlinesScale = 0;
};
