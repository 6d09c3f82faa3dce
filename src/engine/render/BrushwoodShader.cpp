#include "engine/render/BrushwoodShader.h"

#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(Build& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    // Whoever hides in it sees its leaves, in whatever shade he stands: little of them is drawn.
    if (b.mesh.propertyExists("fromWithin"))
        b.fs("{}.rgb *= 1. + {} * vec3(.75, .7, .45);", color, b.mesh.getParameter("fromWithin", 1));
    return Build::fill("vec4({}.rgb, {} * {})", {color, DiffuseShaderPart::coverage(b, color),
                                                 b.mesh.getParameter("brushwoodFactor", 1, 1)});
}
