#pragma once
#include <functional>

#include <glm/mat3x3.hpp>

#include "runtime/base/Revision.h"
#include "runtime/display/Image.h"
#include "runtime/display/Node.h"

typedef struct _cairo cairo_t;

// A drawing made by Cairo and cached on the GPU at the scale in which it is shown. Its owner calls changed()
// when it must be redrawn; a lost context or a new scale has the same effect.
class CachedDrawing {
public:
    CachedDrawing() = default;
    CachedDrawing(const CachedDrawing&) = delete;
    void changed() { _revision.change(); }
    const Revision& revision() const { return _revision; }

private:
    friend class ScreenPainter;
    Revision _revision;
    Ref<void> _kept;
};

// Draws the display list: on the screen through the GPU (ScreenPainter) or into an image (CairoPainter). Both
// give the same picture, so a node needs only one draw(). When draw() is called, the painter has already
// applied the node's transform, alpha and mask.
class Painter {
public:
    virtual ~Painter() = default;

    void child(Node& node);    // draws a node with its transform, alpha and mask, unless it is hidden
    void content(Node& node);  // draws a node with its mask, but without its transform and alpha

    // Draws the image's `source` part, stretched to `target`. The tint multiplies its colours.
    virtual void image(const Image& image, const Box& source, const Box& target, uint32_t tint = 0xFFFFFF,
                       bool smooth = true) = 0;
    virtual void shape(const Shape& shape) = 0;
    // `area` contains the whole drawing, including the reach of its filters, in the node's units. `paint`
    // gets a canvas in the same units. The painter applies the node's alpha to the result.
    virtual void cachedDrawing(CachedDrawing& picture, const Box& area,
                               const std::function<void(cairo_t*)>& paint) = 0;

    double scale() const;  // pixels per unit

protected:
    virtual void pushMask(const Shape& mask, const glm::dmat3& matrix) = 0;
    virtual void popMask() = 0;

    glm::dmat3 _matrix{1};  // converts the node's units to pixels
    double _alpha = 1;
};
