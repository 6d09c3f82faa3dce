#pragma once
#include "engine/render/BasicFogShader.h"

// A polished floor. It is drawn once below what it mirrors, and once over it: the flatter one looks, the more
// of that shines through.
class MirroringFloorShader : public BasicFogShader {
public:
    static constexpr double LowerLayer = 4.2, MirroredLayer = 4.4, UpperLayer = 4.6;

    explicit MirroringFloorShader(bool isUpper) : _isUpper(isUpper) {}

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string pixel(Build& b) override;

private:
    const bool _isUpper;
};
