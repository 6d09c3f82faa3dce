#include "engine/render/MirroredTankShader.h"

#include "engine/render/MirroringFloorShader.h"

void MirroredTankShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                            ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = MirroringFloorShader::MirroredLayer;
    settings.priority = 0;  // a tank that fades would come after the floor
    settings.blending = GpuBlending::Alpha;
    settings.culling = GpuFaces::Front;  // what is mirrored is inside out
}

std::string MirroredTankShader::position(Build& b) {
    const auto localToWorld = b.mesh.getParameter("localToWorld", 16);
    b.vs("vec3 world = ({} * vec4({}, 1.)).xyz;", localToWorld, b.attribute(VertexComponent::XYZ));
    b.vs("vec3 normal = normalize(mat3({}) * {});", localToWorld, b.attribute(VertexComponent::NORMAL));
    b.vs("vec3 eye = normalize({} * vec3(1, -1, 1) - world);", b.scene.getParameter("cameraPosition", 3));
    return Build::fill("{} * vec4(world.x, -world.y, world.z, 1.)",
                       {b.scene.getParameter("worldToScreen", 16)});
}

std::string MirroredTankShader::pixel(Build& b) {
    const auto color = BasicShader::pixel(b);
    return Build::fill("vec4({}.rgb * {}, {} * {})",
                       {color, b.vary(1, "max(0., dot(eye, normal)) + .55 + .4 * normal.y"),
                        b.vary(1, ".9 * clamp(1.2 - world.y, 0., 1.)"), b.mesh.getParameter("alpha", 1, 1)});
}
