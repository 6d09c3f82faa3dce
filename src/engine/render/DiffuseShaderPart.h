#pragma once
#include "engine/render/Shader.h"

// Computes the unlit colour of a material from its textures and factors.
class DiffuseShaderPart {
public:
    // Returns the name of the pixel-stage variable that contains the colour. If `uv` is given, the material's
    // scale and offset aren't applied to it.
    std::string getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold = true,
                                const std::string& uv = {});
    // The name of a variable with the share of paint in the colour last returned by getDiffuseColor(), 0 to
    // 1. Only paint gets patterns and gloss.
    const std::string& diffuseAlpha() const { return _diffuseAlpha; }

    // Returns the opacity of a pixel with this colour: 1 unless the material has an alpha threshold.
    static std::string coverage(ShaderBuilder& b, const std::string& color);
    // Returns how much to lighten or darken a point of the ground. The ground is darkest near the camera and
    // towards the sides, so that the player's tank stands out and the player looks into the distance.
    // `nearness` is 1 / depth. `aside` is the horizontal distance from the middle of the picture, divided by
    // the depth.
    static std::string groundBrightness(const std::string& nearness, const std::string& aside);
    // Returns the sampler settings of the material.
    static GpuSampler sampler(ShaderBuilder& b, int mipMapping = 2);

protected:
    std::string begin(ShaderBuilder& b, const std::string& uv);
    static void tint(ShaderBuilder& b, const std::string& color);
    static void end(ShaderBuilder& b, const std::string& color, bool killOnAlphaThreshold);

private:
    std::string _diffuseAlpha;
};

// Like DiffuseShaderPart, but with a single texture, for devices that can't handle more.
class UnlitDiffuseShaderPart : DiffuseShaderPart {
public:
    using DiffuseShaderPart::diffuseAlpha;
    std::string getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold = true,
                                const std::string& uv = {});
};
