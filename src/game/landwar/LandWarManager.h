#pragma once
#include <cstdint>

#include "runtime/base/Error.h"
#include "shell/Single.h"

class LandWarManager : public OnDemand<LandWarManager> {
public:
    static uint32_t getLandTypeByLandID(uint32_t /*land_id*/) {
        return unbuilt("LandWarManager.getLandTypeByLandID"), 0;
    }
    void addLockTank(uint32_t /*tank_model_id*/, uint32_t /*land_id*/) {
        unbuilt("LandWarManager.addLockTank");
    }
};
