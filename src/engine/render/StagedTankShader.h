#pragma once
#include "engine/render/RimShader.h"

// A tank on display. Its lights move with the camera: a white lamp in front on the left, and evening light
// from behind on the right that draws its outline. If the scene has a sun, the first lamp is warm and on the
// sun's side, and the other one is cool.
class StagedTankShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
