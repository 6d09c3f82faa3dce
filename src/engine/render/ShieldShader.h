#pragma once
#include "engine/render/Shader.h"

// A shield round a tank: it breathes, and shines most where it is wide.
class ShieldShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string pixel(Build& b) override;
};
