#pragma once
#include "engine/render/Shader.h"

// The colour of a material's surface by itself, out of its textures and factors.
class DiffuseShaderPart {
public:
    // A variable of the pixel stage. Who brings his own texture coordinates gets no scale and offset.
    std::string getDiffuseColor(Build& b, bool killOnAlphaThreshold = true, const std::string& uv = {});
    // How much of it is paint, which patterns and gloss lie on; of the colour made last.
    const std::string& diffuseAlpha() const { return _diffuseAlpha; }

    // How much of a pixel a surface covers that is made all in such a colour: all of it, unless the material
    // cuts out what is thin.
    static std::string coverage(Build& b, const std::string& color);
    // How much lighter or darker than painted the ground is where 1 / `nearness` is its depth: dark at the
    // viewer's feet and more so beside him, so that his tank stands out of it and his eye is led on to where
    // others are. `aside` goes from 0 in the picture's middle to both its edges, and is less far away.
    static std::string ahead(const std::string& nearness, const std::string& aside);
    // What the material says of its textures.
    static GpuSampler sampler(Build& b, int mipMapping = 2);

protected:
    std::string begin(Build& b, const std::string& uv);
    static void tint(Build& b, const std::string& color);
    static void end(Build& b, const std::string& color, bool killOnAlphaThreshold);

private:
    std::string _diffuseAlpha;
};

// The same with one texture, for devices that fail at more.
class UnlitDiffuseShaderPart : DiffuseShaderPart {
public:
    using DiffuseShaderPart::diffuseAlpha;
    std::string getDiffuseColor(Build& b, bool killOnAlphaThreshold = true, const std::string& uv = {});
};
