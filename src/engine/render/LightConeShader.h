#pragma once
#include "engine/render/UnlitShader.h"

// The visible light beam of a lamp: a picture that turns around the scene's vertical axis, so that it is
// always behind the lit object. The mesh's z is the distance behind it.
class LightConeShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(ShaderBuilder& b) override;
};
