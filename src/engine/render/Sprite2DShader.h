#pragma once
#include "engine/render/Shader.h"

// Draws the quads of a SpriteBatch. What a quad does without has a value that changes nothing, so all of them
// share one program.
class Sprite2DShader : public Shader {
public:
    struct Vertex {
        vec2 place, uv;            // pixels; texture coordinates
        vec2 most;                 // shown are u below x and v from y on
        float alpha, gray;         // gray is 0 or 1
        vec2 clipFrom, clipUntil;  // in texture coordinates
    };

protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
