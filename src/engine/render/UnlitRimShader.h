#pragma once
#include "engine/render/RimShader.h"

// A tank on devices that can't handle normal maps. It is always opaque.
class UnlitRimShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string pixel(ShaderBuilder& b) override;
};
