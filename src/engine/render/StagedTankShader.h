#pragma once
#include "engine/render/RimShader.h"

// A tank on show. Its lamps go round it with whoever looks: a warm one hangs before it to the left, and a
// cool one behind it to the right, which draws its outline. Where there is a sun, the first one hangs on its
// side.
class StagedTankShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    std::string pixel(Build& b) override;
};
