#pragma once
#include "engine/render/Shader.h"

// The ground, cover and sky of a map on devices that can't handle more than one texture.
class UnlitShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
