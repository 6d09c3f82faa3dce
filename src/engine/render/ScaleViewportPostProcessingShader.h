#pragma once
#include "engine/render/Shader.h"

// Scales a scene that was rendered at lower resolution to the full screen.
class ScaleViewportPostProcessingShader : public Shader {
protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
};
