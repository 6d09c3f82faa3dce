#pragma once
#include "engine/render/UnlitShader.h"

// The haze in which a lamp's light can be seen: a picture that turns round the upright axis of the scene, so
// that it always stands behind what the lamp shines on. The mesh's z is how far behind.
class LightConeShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(Build& b) override;
};
