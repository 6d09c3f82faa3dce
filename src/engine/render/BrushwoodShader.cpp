#include "engine/render/BrushwoodShader.h"

#include "engine/render/BasicProperties.h"
#include "engine/render/DiffuseShaderPart.h"

std::string BrushwoodShader::pixel(ShaderBuilder& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    const auto share = b.mesh.getParameter("brushwoodFactor", 1, 1);
    // While the player's tank is in the bush, the leaves are nearly transparent. More contrast keeps them
    // visible.
    if (b.mesh.propertyExists(BasicProperties::ALPHA_THRESHOLD))
        b.fs("{}.rgb *= mix(1., 4. * {}.g - .5, 1. - {});", color, color, share);
    return ShaderBuilder::fill("vec4({}.rgb, {} * {})",
                               {color, DiffuseShaderPart::coverage(b, color), share});
}
