#pragma once
#include "engine/render/Shader.h"

// Draws particles whose corners have already been positioned.
class ParticleShader : public Shader {
protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
    // Returns the clip-space position of a world position. Particles that face the camera are treated as
    // balls rather than flat sheets: objects within their front half don't cut them off.
    std::string onScreen(ShaderBuilder& b, const std::string& place) const;
    // Both arguments are expressions of the vertex stage.
    std::string tinted(ShaderBuilder& b, const std::string& uv, const std::string& color) const;
};
