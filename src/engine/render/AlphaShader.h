#pragma once
#include "engine/render/DiffuseShaderPart.h"

// A mark that breathes.
class AlphaShader : public Shader {
public:
    using Shader::Shader;
    // What part of it shows now.
    static std::string breath(Build& b);

protected:
    std::string pixel(Build& b) override;
};
