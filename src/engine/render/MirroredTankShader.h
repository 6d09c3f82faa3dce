#pragma once
#include "engine/render/BasicShader.h"

// A tank as the polished floor under it mirrors it: upside down, faint, and fainter the higher it is. Like
// all that the floor shows it is drawn as if it lay on it.
class MirroredTankShader : public BasicShader {
public:
    using BasicShader::BasicShader;

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;
};
