#include "engine/render/BrushwoodShader.h"

#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(Build& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    // Whoever hides in it sees its leaves and their rims, in whatever shade he stands: little of them is
    // drawn.
    if (b.mesh.propertyExists("fromWithin"))
        b.fs("{}.rgb += {} * (vec3(7, 6, 3.5) * {}.rgb + clamp(5.3 - 6. * {}.a, -.6, .4));", color,
             b.mesh.getParameter("fromWithin", 1), color, color);
    return Build::fill("vec4({}.rgb, {} * {})", {color, DiffuseShaderPart::coverage(b, color),
                                                 b.mesh.getParameter("brushwoodFactor", 1, 1)});
}
