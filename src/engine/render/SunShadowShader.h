#pragma once
#include "engine/render/Shader.h"

// Draws the shadows of up to four boxes on the ground, except where the map's own shadows are. A box's shadow
// is the area between three pairs of parallel lines: two pairs along its sides, whose distance depends on the
// sun, and one pair along the sun's direction.
class SunShadowShader : public Shader {
public:
    using Shader::Shader;
    static constexpr int Columns = 14, Rows = 18;  // cells of the ground mesh

protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
};
