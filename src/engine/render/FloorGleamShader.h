#pragma once
#include "engine/render/UnlitShader.h"

// The reflection of a light in a polished floor. The mesh is at the mirrored position below the floor but
// gets the depth of the floor, so that objects on the floor hide it.
class FloorGleamShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(ShaderBuilder& b) override;
};
