#pragma once
#include "runtime/display/Painter.h"

void setColour(cairo_t* canvas, uint32_t rgb, double alpha = 1);

// Draws nodes on a Cairo canvas, whose current transform also applies to them.
class CairoPainter : public Painter {
public:
    explicit CairoPainter(cairo_t* canvas);

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void cachedDrawing(CachedDrawing& picture, const Box& area,
                       const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    cairo_t* _canvas;
};
