#pragma once
#include "engine/render/Shader.h"

// The ground and the objects of a map, which fade into the haze with distance.
class BasicFogShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
