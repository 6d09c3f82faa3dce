/*
 * Draws the floor in one of two passes, chosen by `_isUpper`. The lower pass returns the colour of
 * BasicFogShader unchanged; the upper one replaces its alpha by an opacity that depends on the
 * viewing angle.
 */
#include "engine/render/MirroringFloorShader.h"

void MirroringFloorShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                              ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = _isUpper ? UpperLayer : LowerLayer;
    settings.blending = _isUpper ? GpuBlending::Alpha : GpuBlending::Normal;
    settings.depth.write = _isUpper;  // what is mirrored lies deeper than the floor
}

std::string MirroringFloorShader::pixel(Build& b) {
    const auto color = BasicFogShader::pixel(b);
    if (!_isUpper) return color;
    const auto steepness =
        b.vary(1, Build::fill("normalize({} - ({} * vec4({}, 1.)).xyz).y",
                              {b.scene.getParameter("cameraPosition", 3),
                               b.mesh.getParameter("localToWorld", 16), b.attribute(VertexComponent::XYZ)}));
    // Looking straight down gives an opacity of .98; a line of sight 30 degrees above the floor
    // has steepness .5, which gives .7.
    return Build::fill("vec4({}.rgb, mix(.42, .98, {}))", {color, steepness});
}
