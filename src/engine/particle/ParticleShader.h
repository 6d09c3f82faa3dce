#pragma once
#include "engine/render/Shader.h"

// Draws particles whose corners are where they belong already.
class ParticleShader : public Shader {
protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override { return screenPosition(b); }
    std::string pixel(Build& b) override;
    // Both are known in the vertex stage.
    std::string tinted(Build& b, const std::string& uv, const std::string& color) const;
};
