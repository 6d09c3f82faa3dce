#pragma once
#include <functional>
#include <span>

#include <glm/mat3x3.hpp>

#include "runtime/Image.h"

class Shape;

// A drawing made once by Cairo and kept on the GPU at the scale it is shown in. Whoever owns it calls
// `changed` when it must be made anew; a lost context or a new scale do so by themselves.
class KeptPicture {
public:
    KeptPicture();
    ~KeptPicture();
    KeptPicture(const KeptPicture&) = delete;
    void changed();

private:
    friend class Painter;
    struct Inside;
    std::unique_ptr<Inside> _inside;
};

// Draws the display list with the GPU context that stands. While a node draws, its transform, alpha and mask
// are set.
class Painter {
public:
    virtual ~Painter() = default;
    virtual void image(const Image& image, const Box& source, const Box& target, uint32_t tint,
                       bool smooth) = 0;
    virtual void shape(const Shape& shape) = 0;
    // `area` is where the drawing lies, its filters' reach included, in the node's units; `paint` gets a
    // canvas in the same units.
    virtual void kept(KeptPicture& picture, const Box& area, const std::function<void(cairo_t*)>& paint) = 0;
    virtual void child(Node& node) = 0;
    virtual double scale() const = 0;  // pixels a unit
};
