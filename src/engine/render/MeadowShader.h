#pragma once
#include "engine/render/Shader.h"

// Tufts of grass, which always cover the area in front of the camera. The mesh's "turf" texture is a picture
// of the whole map: its colour is that of the grass, its alpha the density. The scene's "shadowmapScale"
// contains the map's corner and 1 / its size.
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
