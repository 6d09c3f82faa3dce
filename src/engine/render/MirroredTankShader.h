#pragma once
#include "engine/render/BasicShader.h"

// A tank as the polished floor under it mirrors it: upside down, faint, and fainter the higher it is. Like
// all that the floor shows it is drawn as if it lay on it. A first pass that is not `shown` finds out what
// lies in front, so that nothing is seen through another.
class MirroredTankShader : public BasicShader {
public:
    explicit MirroredTankShader(bool shown) : _shown(shown) {}

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(Build& b) override;
    std::string pixel(Build& b) override;

private:
    const bool _shown;
};
