#pragma once
#include "engine/render/Shader.h"

// A pulsating shield around a tank. Its brightness increases with the distance from the mesh's z axis.
class ShieldShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
