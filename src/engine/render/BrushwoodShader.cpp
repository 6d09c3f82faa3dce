#include "engine/render/BrushwoodShader.h"

#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(Build& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    return Build::fill("vec4({}.rgb, {} * {})", {color, DiffuseShaderPart::coverage(b, color),
                                                 b.mesh.getParameter("brushwoodFactor", 1, 1)});
}
