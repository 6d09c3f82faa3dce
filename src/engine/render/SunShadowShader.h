#pragma once
#include "engine/render/Shader.h"

// Draws the shadows of up to four boxes on the ground, except where the map's own shadows are. A box's shadow
// is a hexagon: four of its edges are parallel to the box's sides, the other two to the sun's direction.
class SunShadowShader : public Shader {
public:
    using Shader::Shader;
    static constexpr int Columns = 14, Rows = 18;  // cells of the ground mesh

protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
};
