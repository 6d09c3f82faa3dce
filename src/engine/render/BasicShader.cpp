#include "engine/render/BasicShader.h"

std::string BasicShader::pixel(Build& b) {
    const auto color = diffusePart.getDiffuseColor(b);
    flash(b, color);
    return color;
}

void BasicShader::flash(Build& b, const std::string& color) {
    if (!b.scene.isAboveZero("boomTime")) return;
    b.fs("{}.rgb *= 1. + vec3(.6, .6, .3) * {} * {};", color, b.scene.getParameter("distance", 1),
         b.scene.getParameter("boomTime", 1));
}
