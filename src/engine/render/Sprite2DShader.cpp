/*
 * Places textured quads by a 2D matrix and decides for each pixel whether it is shown, using
 * limits that travel with the vertices.
 */
#include "engine/render/Sprite2DShader.h"

// Together these have the twelve floats of Sprite2DShader::Vertex, in the same order.
static const VertexComponent &PLACE = VertexComponent::create({"px", "py", "pu", "pv"}, 3),
                             &LOOK = VertexComponent::create({"uMost", "vMost", "alpha", "gray"}, 3),
                             &CLIP = VertexComponent::create({"uFrom", "vFrom", "uUntil", "vUntil"}, 3);

std::string Sprite2DShader::position(ShaderBuilder& b) {
    const std::string place = b.attribute(PLACE);
    return ShaderBuilder::fill("{} * vec4({}.xy, 0., 1.)",
                               {b.scene.getParameter("viewport2DMatrix", 16), place});
}

std::string Sprite2DShader::pixel(ShaderBuilder& b) {
    const std::string uv = b.vary(2, b.attribute(PLACE) + ".zw"), look = b.vary(4, b.attribute(LOOK)),
                      clip = b.vary(4, b.attribute(CLIP));
    const std::string color =
        b.local(ShaderBuilder::Pixel, 4,
                ShaderBuilder::fill("texture({}, {})", {b.mesh.getTextureParameter("diffuseMap"), uv}));
    // The gray value works as a blend: 0 keeps the colour, 1 leaves only its luminance.
    b.fs("{}.rgb = mix({}.rgb, vec3(dot({}.rgb, vec3(.3086, .6094, .082))), {}.w);", color, color, color,
         look);
    b.fs(
        "bool shown = {}.x < {}.x && {}.y >= {}.y && all(greaterThanEqual({}, {}.xy)) && all(lessThan({}, "
        "{}.zw));",
        uv, look, uv, look, uv, clip, uv, clip);
    // The whole colour is scaled, not just its alpha, so a hidden pixel is vec4(0).
    return ShaderBuilder::fill("{} * (shown ? {}.z : 0.)", {color, look});
}
