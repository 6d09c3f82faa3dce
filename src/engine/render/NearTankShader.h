#pragma once
#include "engine/render/RimShader.h"

// A tank seen from near: in the hangar, on the result page, or through the scope. Its lights move with the
// camera: a white lamp in front on the left, and evening light from behind on the right, which makes the
// outline visible. If the scene has a sun, the first lamp is warm and on the sun's side, and the other one is
// cool.
class NearTankShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    std::string pixel(ShaderBuilder& b) override;
};
