/*
 * Draws a material's colour and provides two helpers for other shaders: the flash of an explosion
 * and a lookup in the shadow map.
 */
#include "engine/render/BasicShader.h"

#include "engine/render/BasicMapProperties.h"

std::string BasicShader::pixel(ShaderBuilder& b) {
    const auto color = diffusePart.getDiffuseColor(b);
    flash(b, color);
    return color;
}

void BasicShader::flash(ShaderBuilder& b, const std::string& color) {
    if (!b.scene.isAboveZero("boomTime")) return;
    // If distance * boomTime is 1, red and green grow by 60% and blue by 30%, which gives a warm
    // light.
    b.fs("{}.rgb *= 1. + vec3(.6, .6, .3) * {} * {};", color, b.scene.getParameter("distance", 1),
         b.scene.getParameter("boomTime", 1));
}

std::string BasicShader::sunshine(ShaderBuilder& b, std::string_view place) {
    const auto area = b.scene.getParameter("shadowmapScale", 4);
    const auto map =
        b.scene.getTextureParameter(BasicMapProperties::SHADOW_MAP, DiffuseShaderPart::sampler(b));
    // Subtracts the area's corner, scales by zw and flips v. With an area of (-50, -50, .01, .01),
    // the place (0, 25) is read at (.5, .25). The level is explicit because the vertex stage has
    // no derivatives to choose one.
    return ShaderBuilder::fill("textureLod({}, vec2(0, 1) + vec2(1, -1) * ({} - {}.xy) * {}.zw, 0.).g",
                               {map, place, area, area});
}
