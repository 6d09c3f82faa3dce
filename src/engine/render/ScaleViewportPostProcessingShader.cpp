#include "engine/render/ScaleViewportPostProcessingShader.h"

// The quad is one unit wide, so w = 0.5 makes it fill the screen.
std::string ScaleViewportPostProcessingShader::position(ShaderBuilder& b) {
    return ShaderBuilder::fill("vec4({}, .5)", {b.attribute(VertexComponent::XYZ)});
}

std::string ScaleViewportPostProcessingShader::pixel(ShaderBuilder& b) {
    return ShaderBuilder::fill("texture({}, {})",
                               {b.scene.getTextureParameter("backBuffer", {.mip = 0, .wrap = 0}),
                                b.vary(2, b.attribute(VertexComponent::UV))});
}
