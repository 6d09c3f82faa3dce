#pragma once
#include <span>
#include <vector>

#include "runtime/base/Print.h"
#include "runtime/display/Painter.h"

// Finds out where the display list looks different than before, by walking it as a painter does. It notes for
// each part all that its picture depends on, so no node has to say that it has changed.
class Survey : public Painter {
public:
    struct Changes {
        Box above, below;  // in whole pixels; below a shade over the whole stage, or above it
        bool shaded = false;
    };
    Changes look(NodeGroup& root, const Box& stage);

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void kept(KeptPicture& picture, const Box& area, const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    struct Part {
        uint64_t print;
        Box area;
    };
    struct Mask {
        Box clip;
        uint64_t print = 0;  // a mask's change is one of all that it clips
    };
    struct List {
        std::vector<Part> parts;
        size_t shade = 0;  // how many parts lie below it
    };
    void note(Print print, const Box& own, const glm::dmat3& matrix);
    void shade(const Box& own, double alpha);  // the last part may be one
    static Box difference(std::span<const Part> before, std::span<const Part> now);

    List _now, _before;
    Box _stage;
    std::vector<Mask> _masks;
};
