/*
 * Turns a picture around the vertical axis with the camera before projecting it.
 */
#include "engine/render/LightConeShader.h"

std::string LightConeShader::position(ShaderBuilder& b) {
    // With the camera at (0, 2, 5), this is (0, 1), and the vertex (1, 0, 2) moves to (1, 0, -2),
    // beyond the axis.
    b.vs("vec2 way = normalize({}.xz);", b.scene.getParameter("cameraPosition", 3));
    b.vs("vec3 at = {};", b.attribute(VertexComponent::XYZ));
    return ShaderBuilder::fill(
        "{} * vec4(at.x * way.y - at.z * way.x, at.y, -at.x * way.x - at.z * way.y, 1.)",
        {b.scene.getParameter("worldToScreen", 16)});
}
