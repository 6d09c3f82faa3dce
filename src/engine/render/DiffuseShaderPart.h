#pragma once
#include "engine/render/Shader.h"

// Computes the unlit colour of a material from its textures and factors.
class DiffuseShaderPart {
public:
    // Returns the name of a pixel-stage variable. The material's scale and offset aren't applied to a given
    // `uv`.
    std::string getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold = true,
                                const std::string& uv = {});
    // The share of the last colour that is paint, to which patterns and gloss are applied.
    const std::string& diffuseAlpha() const { return _diffuseAlpha; }

    // Returns the opacity of a pixel with this colour: 1 unless the material has an alpha threshold.
    static std::string coverage(ShaderBuilder& b, const std::string& color);
    // Returns how much to lighten or darken the ground at the depth 1 / `nearness`: it is darkest near the
    // camera and towards the sides, so that the player's tank stands out and the eye is led to where others
    // are. `aside` goes from 0 in the middle of the picture to both its edges, and is smaller far away.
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

// The same with a single texture, for devices that can't handle more.
class UnlitDiffuseShaderPart : DiffuseShaderPart {
public:
    using DiffuseShaderPart::diffuseAlpha;
    std::string getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold = true,
                                const std::string& uv = {});
};
