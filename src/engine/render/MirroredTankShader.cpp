#include "engine/render/MirroredTankShader.h"

#include "engine/render/BasicMapProperties.h"

void MirroredTankShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                            ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = 11.6;  // after the floor
    settings.blending = GpuBlending::Alpha;
    settings.culling = GpuFaces::Front;  // what is mirrored is inside out
}

std::string MirroredTankShader::position(Build& b) {
    const auto localToWorld = b.mesh.getParameter("localToWorld", 16),
               toScreen = b.scene.getParameter("worldToScreen", 16),
               camera = b.scene.getParameter("cameraPosition", 3);
    b.vs("vec3 world = ({} * vec4({}, 1.)).xyz * vec3(1, -1, 1);", localToWorld,
         b.attribute(VertexComponent::XYZ));
    b.vs("vec3 low = min(world, vec3(1e9, -.001, 1e9)), floor = mix({}, low, {}.y / ({}.y - low.y));", camera,
         camera, camera);
    b.vs("vec4 seen = {} * vec4(world, 1.), near = {} * vec4(floor, 1.);", toScreen, toScreen);
    // What of it lies before the rest of it, still does.
    b.vs("float depth = near.z / near.w;");
    b.vs("depth += .1 * (seen.z / seen.w - depth) - .002;");
    return "vec4(seen.xy, depth * seen.w, seen.w)";
}

std::string MirroredTankShader::pixel(Build& b) {
    // Wet concrete shows a shape with its light and shade, but not what is painted on it.
    b.vs("vec3 color = vec3(.15, .16, .17);");
    if (b.mesh.propertyExists(BasicMapProperties::DIFFUSE_MAP))
        b.vs("color = 1.7 * textureLod({}, {}, 4.).rgb;",
             b.mesh.getTextureParameter(BasicMapProperties::DIFFUSE_MAP, DiffuseShaderPart::sampler(b)),
             b.attribute(VertexComponent::UV));
    // Only its sides: the running gear is as dark as the floor below it, and what lies behind them would be
    // seen through them.
    b.vs("float high = -world.y, side = dot(normalize({}.xz - world.xz), (mat3({}) * {}).xz);",
         b.scene.getParameter("cameraPosition", 3), b.mesh.getParameter("localToWorld", 16),
         b.attribute(VertexComponent::NORMAL));
    return b.vary(4,
                  "vec4(color, .6 * clamp(3. * side, 0., 1.) * clamp(2.5 * high - .9, 0., 1.) * "
                  "clamp(2.7 - 1.6 * high, 0., 1.))");
}
