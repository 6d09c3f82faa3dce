#pragma once
#include <cstdint>

#include "shell/Provided.h"

// Tells whose pictures get a frame. The hall of fame implements it.
struct HallOfFame : Provided<HallOfFame> {
    virtual ~HallOfFame() = default;
    virtual bool isHOFPlayer(uint32_t /*role_id*/) const { return false; }
    virtual bool isHOFArmy(uint32_t /*army_id*/) const { return false; }
};
