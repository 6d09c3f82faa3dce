/*
 * Makes a surface pulsate by multiplying its alpha by a sine wave of the scene's time.
 */
#include "engine/render/AlphaShader.h"

std::string AlphaShader::pulsatingOpacity(ShaderBuilder& b) {
    // Swings between .1 and .5, once per 1257 units of time.
    return ShaderBuilder::fill("(.3 + .2 * sin(.005 * {}))", {b.scene.getParameter("time", 1)});
}

std::string AlphaShader::pixel(ShaderBuilder& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    b.fs("{}.a *= {};", color, pulsatingOpacity(b));
    return color;
}
