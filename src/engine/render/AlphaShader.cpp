#include "engine/render/AlphaShader.h"

std::string AlphaShader::breath(Build& b) {
    return Build::fill("(.3 + .2 * sin(.005 * {}))", {b.scene.getParameter("time", 1)});
}

std::string AlphaShader::pixel(Build& b) {
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    b.fs("{}.a *= {};", color, breath(b));
    return color;
}
