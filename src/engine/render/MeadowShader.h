#pragma once
#include "engine/render/Shader.h"

// Tufts of grass in front of the camera, wherever it is on the map given by the scene's "shadowmapScale".
// Their colour comes from the ground below them: the mesh's "turf" texture, whose alpha is the density of the
// grass.
class MeadowShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;

private:
    static constexpr double Size = 26;  // side of the square that contains the tufts, in metres
    static void flattenGrass(ShaderBuilder& b);
};
