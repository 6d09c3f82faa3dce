#pragma once
#include "net/messages/BattleEventMessages.h"

// A received hit, until the battle reaches its frame, and which parts of it are still to be applied.
struct PlayerGettingShotPkg {
    uint32_t frame;
    Ref<XMO_BC_PlayerGettingShot> pkg;
    bool includeGettingShot = true;  // damage and hit effects
    bool includeDeadInfo = true;     // the death, if the victim is no longer alive
};
