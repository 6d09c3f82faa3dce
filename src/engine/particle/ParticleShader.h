#pragma once
#include "engine/render/Shader.h"

// Draws particles whose corners are where they belong already.
class ParticleShader : public Shader {
protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
    // Where a place of the world is on the screen. One that faces the camera is a ball of gas and no sheet:
    // what stands within its front half does not cut it.
    std::string onScreen(Build& b, const std::string& place) const;
    // Both are known in the vertex stage.
    std::string tinted(Build& b, const std::string& uv, const std::string& color) const;
};
