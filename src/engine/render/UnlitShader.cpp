/*
 * Returns the unlit diffuse colour after BasicShader::flash has been applied to it.
 */
#include "engine/render/UnlitShader.h"

#include "engine/render/BasicShader.h"

std::string UnlitShader::pixel(ShaderBuilder& b) {
    const auto color = UnlitDiffuseShaderPart().getDiffuseColor(b);
    BasicShader::flash(b, color);
    return color;
}
