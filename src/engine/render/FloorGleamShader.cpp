/*
 * Projects the mirrored vertex but replaces its depth with that of the floor in front of it.
 */
#include "engine/render/FloorGleamShader.h"

std::string FloorGleamShader::position(ShaderBuilder& b) {
    const auto eye = b.scene.getParameter("cameraPosition", 3),
               toScreen = b.scene.getParameter("worldToScreen", 16);
    b.vs("vec3 low = {};", b.attribute(VertexComponent::XYZ));
    // Where the line from the eye to the vertex crosses height 0, raised by .03. Eye height 3 and
    // vertex height -1 give the factor 3 / 4.
    b.vs("vec3 floor = mix({}, low, {}.y / ({}.y - low.y)) + vec3(0, .03, 0);", eye, eye, eye);
    b.vs("vec4 seen = {} * vec4(low, 1.), near = {} * vec4(floor, 1.);", toScreen, toScreen);
    // Multiplied by seen.w, because the perspective division divides by it again.
    return "vec4(seen.xy, near.z / near.w * seen.w, seen.w)";
}
