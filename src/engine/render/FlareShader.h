#pragma once
#include "engine/render/UnlitShader.h"

// The glare of a small lamp, whose picture turns to the eye and fades as the lamp turns away. The mesh's
// normal is the way that the lamp shines, and all four corners lie in it.
class FlareShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(Build& b) override;
};
