#pragma once
#include "engine/render/Shader.h"

// Tufts of grass that stand before the camera wherever it goes, on the map of the scene's "shadowmapScale".
// Each has the colour of the ground below it, from the mesh's "turf", whose alpha is how much grows there.
class MeadowShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;

private:
    static constexpr double Size = 26;  // of the square in which they stand, in metres
    static void press(Build& b);
};
