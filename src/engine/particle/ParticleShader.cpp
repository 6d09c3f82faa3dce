/*
 * Generates the GLSL of particles, which are blended over the scene without writing depth. The
 * vertex stage takes a corner to world space and then through onScreen(), while the pixel stage
 * multiplies the texture by the vertex colour in tinted(). The properties of the mesh decide which
 * code is emitted.
 */
#include "engine/particle/ParticleShader.h"

#include "engine/particle/ParticleProperties.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/DiffuseShaderPart.h"

void ParticleShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                        ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = 40;
    settings.depth.write = false;
    settings.culling = GpuFaces::None;
    // Draws particles that lie on the ground first, and glowing ones last.
    using P = ParticleProperties;
    // The offsets add up: .3 for a free particle with alpha blending, .1 for a free one that
    // glows, 0 for an ordinary one and -.2 for one that only glows. A higher priority is drawn
    // earlier.
    if (mesh.getConstant("orientation", P::ORIENTATION_BILLBOARD).number() == P::ORIENTATION_FREE)
        settings.priority += 0.3;
    if (settings.blending != GpuBlending::Alpha && settings.blending != GpuBlending::Premultiplied)
        settings.priority -= 0.2;
}

std::string ParticleShader::position(ShaderBuilder& b) {
    return onScreen(
        b, ShaderBuilder::fill("({} * vec4({}, 1.)).xyz",
                               {b.mesh.getParameter("localToWorld", 16), b.attribute(VertexComponent::XYZ)}));
}

std::string ParticleShader::onScreen(ShaderBuilder& b, const std::string& place) const {
    const std::string screen = b.scene.getParameter("worldToScreen", 16);
    if (!b.mesh.propertyExists("bulge")) return ShaderBuilder::fill("{} * vec4({}, 1.)", {screen, place});
    b.vs("vec3 place = {}, toEye = {} - place;", place, b.scene.getParameter("cameraPosition", 3));
    // The shift is `bulge` long but at most half the way to the camera. With a bulge of 2, a
    // corner at distance 10 moves by 2, and one at distance 3 by 1.5.
    b.vs("vec4 front = {} * vec4(place + toEye * min(.5, {} / length(toEye)), 1.);", screen,
         b.mesh.getParameter("bulge", 1));
    b.vs("vec4 onScreen = {} * vec4(place, 1.);", screen);
    // Only z changes, so the corner keeps its place in the picture. The factor w cancels the GPU's
    // later division by w.
    b.vs("onScreen.z = max(front.z / front.w, -1.) * onScreen.w;");  // prevents clipping near the camera
    return "onScreen";
}

std::string ParticleShader::pixel(ShaderBuilder& b) {
    return tinted(b, b.attribute(VertexComponent::UV), b.attribute(VertexComponent::RGBA));
}

std::string ParticleShader::tinted(ShaderBuilder& b, const std::string& uv, const std::string& color) const {
    if (!b.mesh.propertyExists(BasicProperties::DIFFUSE_MAP)) return "vec4(0.)";
    const std::string result = DiffuseShaderPart().getDiffuseColor(b, false, b.vary(2, uv));
    b.fs("{} *= {};", result, b.vary(4, color));
    // Must precede the premultiplication, where an alpha of 1.5 would brighten the colour instead
    // of fading it.
    b.fs("{}.a = min({}.a, 1.);", result, result);
    if (ParticleSettings::instance()->premultipliedAlpha) b.fs("{}.rgb *= {}.a;", result, result);
    return result;
}
