#include "engine/render/FlareShader.h"

std::string FlareShader::position(ShaderBuilder& b) {
    b.vs("vec3 at = {}, eye = normalize({} - at), right = normalize(vec3(-eye.z, 0, eye.x));",
         b.attribute(VertexComponent::XYZ), b.scene.getParameter("cameraPosition", 3));
    b.vs("vec2 corner = (2. * {} - 1.) * .8 * smoothstep(0., .6, dot(eye, {}));",
         b.attribute(VertexComponent::UV), b.attribute(VertexComponent::NORMAL));
    // Moves the glare towards the camera, so that it covers the objects around the lamp.
    return ShaderBuilder::fill(
        "{} * vec4(at + .4 * eye + corner.x * right + corner.y * cross(eye, right), 1.)",
        {b.scene.getParameter("worldToScreen", 16)});
}
