#pragma once
#include "engine/render/DiffuseShaderPart.h"

// The surface colour of the material, brightened by an explosion's flash.
class BasicShader : public Shader {
public:
    using Shader::Shader;
    // Brightens a pixel-stage colour while an explosion lasts.
    static void flash(ShaderBuilder& b, const std::string& color);
    // For the vertex stage: returns how much sunlight reaches a place on the ground, read from the scene's
    // shadow map.
    static std::string sunshine(ShaderBuilder& b, std::string_view place);

protected:
    std::string pixel(ShaderBuilder& b) override;
    DiffuseShaderPart diffusePart;
};
