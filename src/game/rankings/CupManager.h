#pragma once
#include <cstdint>

#include "runtime/base/Error.h"

class CupManager {
public:
    static bool hasCup(uint32_t /*type*/, uint32_t /*model_id*/) {
        return unbuilt("CupManager.hasCup"), false;
    }
};
