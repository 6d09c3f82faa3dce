#pragma once
#include "engine/render/Shader.h"

// A bush, seen through as a whole while one's own tank stands in it.
class BrushwoodShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(Build& b) override;
};
