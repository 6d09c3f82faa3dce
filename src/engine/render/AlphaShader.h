#pragma once
#include "engine/render/DiffuseShaderPart.h"

// A surface whose opacity pulsates.
class AlphaShader : public Shader {
public:
    using Shader::Shader;
    // Returns a GLSL expression for the current opacity.
    static std::string pulsatingOpacity(ShaderBuilder& b);

protected:
    std::string pixel(ShaderBuilder& b) override;
};
