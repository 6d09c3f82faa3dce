#include "runtime/gpu/FastSoftwareRendering.h"

#include <GLES3/gl3.h>

#include <string_view>

bool FastSoftwareRendering::applies() {
    const auto* renderer = _instances ? reinterpret_cast<const char*>(glGetString(GL_RENDERER)) : nullptr;
    for (const char* software : {"llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render"}) {
        if (renderer && std::string_view(renderer).find(software) != std::string_view::npos) return true;
    }
    return false;
}
