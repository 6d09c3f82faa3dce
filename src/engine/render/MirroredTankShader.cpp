#include "engine/render/MirroredTankShader.h"

#include "engine/render/BasicMapProperties.h"

void MirroredTankShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                            ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.enabled = !mesh.propertyExists("aboveMirror");
    settings.layer = _shown ? 11.6 : 11.55;  // drawn after the floor
    settings.depth.compare = GpuCompare::LessOrEqual;
    settings.blending = GpuBlending::Alpha;
    settings.culling = GpuFaces::Front;  // mirroring reverses the winding order
}

std::string MirroredTankShader::position(ShaderBuilder& b) {
    const auto localToWorld = b.mesh.getParameter("localToWorld", 16),
               toScreen = b.scene.getParameter("worldToScreen", 16),
               camera = b.scene.getParameter("cameraPosition", 3);
    b.vs("vec3 world = ({} * vec4({}, 1.)).xyz * vec3(1, -1, 1);", localToWorld,
         b.attribute(VertexComponent::XYZ));
    b.vs("vec3 low = min(world, vec3(1e9, -.001, 1e9)), floor = mix({}, low, {}.y / ({}.y - low.y));", camera,
         camera, camera);
    b.vs("vec4 seen = {} * vec4(world, 1.), near = {} * vec4(floor, 1.);", toScreen, toScreen);
    // All parts of the tank get nearly the depth of the floor. Small differences remain, so that near parts
    // still cover far ones.
    b.vs("float depth = near.z / near.w;");
    b.vs("depth += .1 * (seen.z / seen.w - depth) - .002;");
    return "vec4(seen.xy, depth * seen.w, seen.w)";
}

std::string MirroredTankShader::pixel(ShaderBuilder& b) {
    if (!_shown) return "vec4(0)";
    // The reflection shows no details, only the average colour of the tank's texture.
    b.vs("vec3 color = vec3(.15, .16, .17);");
    if (b.mesh.propertyExists(BasicMapProperties::DIFFUSE_MAP))
        b.vs("color = textureLod({}, vec2(.5), 20.).rgb;",
             b.mesh.getTextureParameter(BasicMapProperties::DIFFUSE_MAP, DiffuseShaderPart::sampler(b)));
    const auto high = b.vary(1, "-world.y");
    return ShaderBuilder::fill("vec4({} * clamp({} - .3, .1, .8), .3 * clamp(1. - 1.7 * {}, 0., 1.))",
                               {b.vary(3, "color"), high, high});
}
