#pragma once
#include "runtime/Gpu.h"

// A small tank under a lamp, for as long as there is nothing else to show.
class Hangar {
public:
    explicit Hangar(GpuContext& gpu);
    void draw(GpuContext& gpu, int width, int height, float turn) const;  // in radians

private:
    Ref<GpuBuffer> _vertices, _indices;
    Ref<GpuProgram> _program;
};
