#pragma once
#include "engine/render/RimShader.h"

// A tank on devices that fail at the light on its relief. It is never seen through.
class UnlitRimShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string pixel(Build& b) override;
};
