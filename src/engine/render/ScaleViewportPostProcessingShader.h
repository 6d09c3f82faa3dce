#pragma once
#include "engine/render/Shader.h"

// Stretches a scene that was drawn smaller over the screen.
class ScaleViewportPostProcessingShader : public Shader {
protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
