#pragma once
#include "engine/render/DiffuseShaderPart.h"

// The surface colour of the material, brightened by an explosion's flash.
class BasicShader : public Shader {
public:
    using Shader::Shader;
    // Brightens a colour of the pixel stage while an explosion lasts.
    static void flash(Build& b, const std::string& color);
    // In the vertex stage: how much of the sun the scene's map lets through to a place on the ground.
    static std::string sunshine(Build& b, std::string_view place);

protected:
    std::string pixel(Build& b) override;
    DiffuseShaderPart diffusePart;
};
