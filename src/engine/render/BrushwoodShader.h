#pragma once
#include "engine/render/Shader.h"

// A bush, which becomes transparent as a whole while the player's own tank is in it.
class BrushwoodShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
