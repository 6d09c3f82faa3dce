#include "engine/render/BasicShader.h"

#include "engine/render/BasicProperties.h"

std::string BasicShader::pixel(Build& b) {
    using P = BasicProperties;
    std::string surface = "vec4(.3, .3, .3, 1.)";
    if (b.mesh.propertyExists(P::DIFFUSE_MAP)) {
        const auto read = [&b](Name name, uint8_t otherwise) {
            return static_cast<uint8_t>(b.mesh.getConstant(name, otherwise).number());
        };
        const GpuSampler sampler{read(P::DIFFUSE_FILTERING, 1), read(P::DIFFUSE_MIPMAPPING, 2),
                                 read(P::DIFFUSE_WRAPPING, 1)};
        const auto uv = b.vary(2, b.attribute(VertexComponent::UV));
        surface = Build::fill("texture({}, {})", {b.mesh.getTextureParameter(P::DIFFUSE_MAP, sampler), uv});
    } else if (b.mesh.propertyExists(P::DIFFUSE_COLOR)) {
        surface = b.mesh.getParameter(P::DIFFUSE_COLOR, 4);
    }
    const auto color = b.local(Build::Pixel, 4, surface);
    flash(b, color);
    return color;
}

void BasicShader::flash(Build& b, const std::string& color) {
    if (!b.scene.isAboveZero("boomTime")) return;
    b.fs("{}.rgb *= 1. + vec3(.6, .6, .3) * {} * {};", color, b.scene.getParameter("distance", 1),
         b.scene.getParameter("boomTime", 1));
}
