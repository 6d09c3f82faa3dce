#pragma once
#include "engine/render/RimShader.h"

// A tank on show. Its lamps go round it with whoever looks: a warm one from above, a soft one from the
// camera's side, and a cool one from behind that draws its outline.
class StagedTankShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    std::string pixel(Build& b) override;
};
