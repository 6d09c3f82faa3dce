#pragma once
#include "engine/render/Shader.h"

// Darkens the ground where up to four boxes stand in the way of the sun, and no map's shadow lies already.
// A box's shadow is what three pairs of parallel lines have between them: two along its sides, as far apart
// as the sun makes them, and the two that follow the sun.
class SunShadowShader : public Shader {
public:
    using Shader::Shader;
    static constexpr int Columns = 14, Rows = 18;  // cells of the ground's square

protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
