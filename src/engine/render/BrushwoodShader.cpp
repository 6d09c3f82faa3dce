#include "engine/render/BrushwoodShader.h"

#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(Build& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    const auto share = b.mesh.getParameter("brushwoodFactor", 1, 1);
    // Whoever hides in it sees its leaves, in whatever shade he stands: little of them is drawn.
    b.fs("{}.rgb *= 1. + (1. - {}) * vec3(1.07, 1, .64);", color, share);
    return Build::fill("vec4({}.rgb, {} * {})", {color, DiffuseShaderPart::coverage(b, color), share});
}
