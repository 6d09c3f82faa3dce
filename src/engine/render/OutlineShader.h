#pragma once
#include "engine/render/Shader.h"

// An outline in one colour around a mesh drawn by another shader: its back faces, drawn slightly larger.
// Objects in front of the mesh cover the outline as well.
class OutlineShader : public Shader {
public:
    using Shader::Shader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
};
