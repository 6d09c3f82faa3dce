#pragma once
#include "engine/render/BasicShader.h"

// A tank as the floor under it mirrors it: upside down, and gone where its turret begins.
class MirroredTankShader : public BasicShader {
public:
    using BasicShader::BasicShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
