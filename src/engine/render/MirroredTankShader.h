#pragma once
#include "engine/render/BasicShader.h"

// The reflection of a tank in a polished floor: upside down, faint, and fainter the higher the part. Like
// other reflections, it gets the depth of the floor. A first pass, with `shown` false, writes only the depth,
// so that no part is seen through another.
class MirroredTankShader : public BasicShader {
public:
    explicit MirroredTankShader(bool shown) : _shown(shown) {}

protected:
    void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                            ShaderDataBindings& scene) override;
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override;

private:
    const bool _shown;
};
