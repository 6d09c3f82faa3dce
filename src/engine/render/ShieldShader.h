#pragma once
#include "engine/render/Shader.h"

// A shield around a tank: it pulsates, and is brightest where it is wide.
class ShieldShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
