#include "engine/render/OutlineShader.h"

void OutlineShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                       ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.culling = GpuFaces::Front;
}

// Moves the corners outwards. The faces are flat: if each moved only along its own normal, there would be
// gaps at the edges, so all faces also move away from the centre. The outline gets a depth behind the mesh,
// so that inner edges aren't outlined.
std::string OutlineShader::position(ShaderBuilder& b) {
    constexpr const char* Behind = "2.";  // metres
    const auto corner = b.attribute(VertexComponent::XYZ),
               pixels = b.scene.getParameter("viewport2DMatrix", 16);
    b.vs("mat4 place = {}, screen = {};", b.mesh.getParameter("localToWorld", 16),
         b.scene.getParameter("worldToScreen", 16));
    b.vs("vec4 world = place * vec4({}, 1.);", corner);
    b.vs("world.xyz += {} * normalize(world.xyz - {});", Behind, b.scene.getParameter("cameraPosition", 3));
    b.vs("vec3 away = mat3(place) * (normalize({}) + .7 * normalize({} - {}));",
         b.attribute(VertexComponent::NORMAL), corner, b.mesh.getParameter("middle", 3));
    b.vs("vec4 at = screen * world, there = at + screen * vec4(.1 * away, 0.);");
    b.vs("vec2 pixel = abs(vec2({}[0][0], {}[1][1])), way = (there.xy / there.w - at.xy / at.w) / pixel;",
         pixels, pixels);
    b.vs("at.xy += {} * at.w * pixel * way / max(.001, length(way));", b.mesh.getParameter("width", 1));
    return "at";
}

std::string OutlineShader::pixel(ShaderBuilder& b) { return b.mesh.getParameter("color", 4); }
