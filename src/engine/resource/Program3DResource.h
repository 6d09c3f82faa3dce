/*
 * Keeps a shader program's source and creates the GPU program when prepareContext() gets a context
 * whose number differs from the last one; further calls return the same program.
 */
#pragma once
#include "engine/resource/GpuResource.h"
#include "runtime/gpu/Gpu.h"

// A shader program's source, compiled at its first use.
class Program3DResource : public GpuResource {
public:
    Program3DResource(std::string vertex, std::string fragment)
        : GpuResource(ShaderBuffer), _vertex(std::move(vertex)), _fragment(std::move(fragment)) {}

    const Ref<GpuProgram>& prepareContext(GpuContext& context) {
        // The number is stored only after createProgram() has returned, so if that throws, the
        // next call tries again.
        if (_context != context.number) _program = context.createProgram(_vertex, _fragment);
        _context = context.number;
        return _program;
    }

private:
    const std::string _vertex, _fragment;
    Ref<GpuProgram> _program;
    uint32_t _context = 0;
};
