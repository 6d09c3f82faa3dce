#pragma once
#include "engine/render/Shader.h"

// The surface colour of the material, brightened by an explosion's flash.
class BasicShader : public Shader {
public:
    using Shader::Shader;

protected:
    std::string position(Build& b) override { return screenPosition(b); }
    std::string pixel(Build& b) override;
    // Brightens a colour of the pixel stage while an explosion lasts.
    static void flash(Build& b, const std::string& color);
};
