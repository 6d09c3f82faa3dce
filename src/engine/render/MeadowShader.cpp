#include "engine/render/MeadowShader.h"

#include "engine/render/BasicProperties.h"
#include "engine/render/BasicShader.h"

// XYZ contains the position of a tuft in the square around the camera, from 0 to 1. UV tells which corner of
// the tuft's quad this is. Tufts that the camera leaves behind reappear in front of it.
std::string MeadowShader::position(ShaderBuilder& b) {
    const auto area = b.scene.getParameter("shadowmapScale", 4), size = ShaderBuilder::literal(Size, 1);
    b.vs("mat4 view = {};", b.scene.getParameter("worldToView", 16));
    b.vs("vec3 tuft = {};", b.attribute(VertexComponent::XYZ));
    b.vs("vec2 corner = {};", b.attribute(VertexComponent::UV));
    b.vs("vec2 ahead = normalize(vec2(view[0].z, view[2].z)), aside = vec2(ahead.y, -ahead.x);");
    b.vs("vec3 eye = -view[3].xyz * mat3(view);");
    b.vs("vec2 middle = {} * ahead + eye.xz;", size);
    b.vs("vec2 off = (fract(tuft.xz - middle / {} + .5) - .5) * {}, root = middle + off;", size, size);
    b.vs("vec4 soil = textureLod({}, vec2(0, 1) + vec2(1, -1) * (root - {}.xy) * {}.zw, 0.);",
         b.mesh.getTextureParameter("turf", {.mip = 0, .wrap = 0}), area, area);
    b.vs(
        "float high = (.5 + tuft.y) * smoothstep(.4, .7, soil.a) * (1. - smoothstep(.38, .5, length(off) / "
        "{}));",
        size);
    flattenGrass(b);
    // Wind moves the grass in waves. The period divides the scene's time range, so the grass doesn't jump
    // when the time starts again at 0.
    b.vs("vec2 tip = vec2(.07, .03) * sin(.0015 * {} + .4 * root.x + .3 * root.y);",
         b.scene.getParameter("time", 1));
    b.vs("vec2 along = (corner.x - .5) * normalize(aside + (tuft.y - .5) * ahead);");
    // The grass is lower if the camera is low, so that it doesn't hide tanks and mines in the scope view.
    b.vs("float rise = min(.54, .12 * eye.y) * high * corner.y;");
    b.vs("vec3 at = vec3(root + high * (along + corner.y * tip), rise).xzy;");
    b.vs("vec4 seen = {} * vec4(at, 1);", b.scene.getParameter("worldToScreen", 16));
    b.vs("float nearness = 1. / seen.w;");
    b.vs("float beside = 14. * seen.x * nearness * nearness;");
    b.vs("soil.rgb *= 1. + (1. - .7 * corner.y) * {};",
         DiffuseShaderPart::groundBrightness("nearness", "beside"));
    return "seen";
}

// Flattens the grass around the player's own tank, and makes it as dark as the ground in the tank's shadow.
void MeadowShader::flattenGrass(ShaderBuilder& b) {
    const auto tank = b.scene.getParameter("ownTank", 4);
    b.vs("vec2 from = root - {}.xy, hull = {}.zw, fall = {};", tank, tank,
         b.scene.getParameter("shadowFall", 2));
    b.vs("high *= smoothstep(1.5, 2.4, length(from - hull * clamp(dot(from, hull), -2., 2.)));");
    b.vs("float lit = length(from - fall * clamp(dot(from, fall) / dot(fall, fall), 0., 1.6));");
    b.vs("float shade = {} * smoothstep(2.2, 1.5, lit);", BasicShader::sunshine(b, "root"));
    b.vs("soil.rgb *= mix(vec3(1), vec3(.44, .51, .79), shade);");
}

// The grass is in the lower left quarter of the leaves' texture.
std::string MeadowShader::pixel(ShaderBuilder& b) {
    const auto leaf =
        b.local(ShaderBuilder::Pixel, 4,
                ShaderBuilder::fill("texture({}, {})",
                                    {b.mesh.getTextureParameter(BasicProperties::DIFFUSE_MAP, {.mip = 1}),
                                     b.vary(2, "vec2(.5 * corner.x, 1. - .5 * corner.y)")}));
    b.fs("cut({}, {});", leaf, b.mesh.getParameter(BasicProperties::ALPHA_THRESHOLD, 1));
    const auto color = b.vary(3, "soil.rgb * mix(vec3(.95), vec3(1.5, 1.55, 1.2), corner.y)");
    return ShaderBuilder::fill("vec4({} * {}.rgb, {}.a)", {color, leaf, leaf});
}
