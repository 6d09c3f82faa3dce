#pragma once
#include "engine/render/Shader.h"

// Draws particles whose corners the CPU has positioned.
class ParticleShader : public Shader {
protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
    // Returns the clip-space position of a world position. Particles that face the camera get the depth of a
    // point slightly in front of them, so that objects inside an explosion don't hide half of it.
    std::string onScreen(ShaderBuilder& b, const std::string& place) const;
    // Returns the texture's colour multiplied by `color`. Both arguments are vertex-stage expressions.
    std::string tinted(ShaderBuilder& b, const std::string& uv, const std::string& color) const;
};
