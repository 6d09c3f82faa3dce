#include "engine/render/BrushwoodShader.h"

#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(Build& b) {
    return Build::fill("vec4({}.rgb, {})", {DiffuseShaderPart().getDiffuseColor(b),
                                            b.mesh.getParameter("brushwoodFactor", 1, 1)});
}
