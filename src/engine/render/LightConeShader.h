#pragma once
#include "engine/render/UnlitShader.h"

// The visible light beam of a lamp in the hangar: a picture that turns with the camera, so that it is always
// behind the tank. The mesh's z is the distance behind the tank's centre.
class LightConeShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(ShaderBuilder& b) override;
};
