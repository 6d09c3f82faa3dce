#pragma once
#include <cstdint>

#include "shell/Provided.h"

// Whose pictures get a frame. The hall of fame answers.
struct HallOfFame : Provided<HallOfFame> {
    virtual ~HallOfFame() = default;
    virtual bool isHOFPlayer(uint32_t /*role_id*/) const { return false; }
    virtual bool isHOFArmy(uint32_t /*army_id*/) const { return false; }
};
