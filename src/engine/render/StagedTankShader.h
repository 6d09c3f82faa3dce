#pragma once
#include "engine/render/RimShader.h"

// A tank on show. Its lamps go round it with whoever looks: a white one hangs before it to the left, and the
// evening's light behind it to the right draws its outline. Where there is a sun, the first one is warm and
// hangs on its side, and the other is cool.
class StagedTankShader : public RimShader {
public:
    using RimShader::RimShader;

protected:
    std::string pixel(Build& b) override;
};
