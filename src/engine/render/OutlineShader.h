#pragma once
#include "engine/render/Shader.h"

// A line in one colour round what the same mesh shows with another shader: its far sides, drawn a little
// larger. Where anything stands before the mesh, it covers the line as well.
class OutlineShader : public Shader {
public:
    using Shader::Shader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
