#pragma once
#include "engine/render/Shader.h"

// Draws the quads of a SpriteBatch. Unused features of a quad have neutral values, so that all quads share
// one program.
class Sprite2DShader : public Shader {
public:
    struct Vertex {
        vec2 place, uv;            // `place` is in pixels, `uv` in texture coordinates
        vec2 most;                 // only pixels with u < most.x and v >= most.y are shown
        float alpha, gray;         // gray is 0 or 1
        vec2 clipFrom, clipUntil;  // in texture coordinates
    };

protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;
};
