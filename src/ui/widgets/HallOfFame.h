#pragma once
#include <cstdint>

#include "shell/Provided.h"

// Tells which players and legions are in the hall of fame, since their pictures get a frame.
struct HallOfFame : Provided<HallOfFame> {
    virtual ~HallOfFame() = default;
    virtual bool isHOFPlayer(uint32_t /*role_id*/) const { return false; }
    virtual bool isHOFArmy(uint32_t /*army_id*/) const { return false; }
};
