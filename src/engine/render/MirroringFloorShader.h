#pragma once
#include "engine/render/BasicFogShader.h"

// A polished floor. It is drawn once below what it mirrors, and once over it: the flatter one looks, the more
// of that shines through.
class MirroringFloorShader : public BasicFogShader {
public:
    // After the tank, which hides much of it. The floor round it comes last, for it lies a little lower.
    static constexpr double LowerLayer = 11.1, MirroredLayer = 11.2, UpperLayer = 11.3, AroundLayer = 11.4;

    explicit MirroringFloorShader(bool isUpper) : _isUpper(isUpper) {}

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string pixel(Build& b) override;

private:
    const bool _isUpper;
};
