#pragma once
#include "engine/render/Shader.h"

// A surface with a single texture and no lighting: the glow of lamps or, on devices that can't handle more
// textures, a whole map.
class UnlitShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
