#include "engine/particle/ParticleShader.h"

#include "engine/particle/ParticleXmlParser.h"
#include "engine/render/BasicProperties.h"
#include "engine/render/DiffuseShaderPart.h"

void ParticleShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                        ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = 40;
    settings.depth.write = false;
    settings.culling = GpuFaces::None;
}

std::string ParticleShader::pixel(Build& b) {
    return tinted(b, b.attribute(VertexComponent::UV), b.attribute(VertexComponent::RGBA));
}

std::string ParticleShader::tinted(Build& b, const std::string& uv, const std::string& color) const {
    if (!b.mesh.propertyExists(BasicProperties::DIFFUSE_MAP)) return "vec4(0.)";
    const std::string result = DiffuseShaderPart().getDiffuseColor(b, false, b.vary(2, uv));
    b.fs("{} *= {};", result, b.vary(4, color));
    if (ParticleSettings::instance()->premultipliedAlpha) b.fs("{}.rgb *= {}.a;", result, result);
    return result;
}
