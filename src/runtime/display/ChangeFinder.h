#pragma once
#include <span>
#include <vector>

#include "runtime/base/Hasher.h"
#include "runtime/display/Painter.h"

// Finds the areas where the display list looks different than before. It walks the list like a painter and
// hashes everything that each part's picture depends on, so nodes don't have to report changes.
class ChangeFinder : public Painter {
public:
    struct Changes {
        Box above, below;  // in whole pixels; above or below a shade that covers the whole stage
        bool shaded = false;
    };
    Changes find(NodeGroup& root, const Box& stage);

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void cachedDrawing(CachedDrawing& picture, const Box& area,
                       const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    struct Part {
        uint64_t hash;
        Box area;
    };
    struct Mask {
        Box clip;
        uint64_t hash = 0;  // included in the hash of everything that it clips
    };
    struct List {
        std::vector<Part> parts;
        size_t shade = 0;  // number of parts below the shade
    };
    void note(Hasher hash, const Box& own, const glm::dmat3& matrix);
    void shade(const Box& own, double alpha);  // checks whether the last part is one
    static Box difference(std::span<const Part> before, std::span<const Part> now);

    List _now, _before;
    Box _stage;
    std::vector<Mask> _masks;
};
