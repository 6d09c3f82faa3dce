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
        // The changed areas above and below the shade (the dark layer behind a dialog), in whole pixels.
        Box above, below;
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
        uint64_t hash = 0;  // added to the hash of each part that the mask clips
    };
    struct List {
        std::vector<Part> parts;
        size_t shade = 0;  // number of parts below the last dark layer; 0 if there is none
    };
    void note(Hasher hash, const Box& own, const glm::dmat3& matrix);
    // If the last part is a dark layer over the whole stage, stores its position in _now.shade.
    void shade(const Box& own, double alpha);
    static Box difference(std::span<const Part> before, std::span<const Part> now);

    List _now, _before;
    Box _stage;
    std::vector<Mask> _masks;
};
