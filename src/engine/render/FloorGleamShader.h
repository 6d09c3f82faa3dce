#pragma once
#include "engine/render/UnlitShader.h"

// Light as a polished floor mirrors it. The mesh lies where the mirror shows it, below the floor, and is
// drawn as if it lay on it, so that whatever stands there hides it.
class FloorGleamShader : public UnlitShader {
public:
    using UnlitShader::UnlitShader;

protected:
    std::string position(Build& b) override;
};
