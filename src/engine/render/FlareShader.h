#pragma once
#include "engine/render/UnlitShader.h"

// The glare of a small lamp: a billboard that fades as the lamp turns away from the camera. The mesh's normal
// is the direction in which the lamp shines, and all four corners are at the lamp's position.
class FlareShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(ShaderBuilder& b) override;
};
