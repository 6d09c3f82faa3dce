#pragma once
#include "peers/hall/Role.h"

namespace hall {

// Adds the points that have come by themselves. Call it before fuel is read or spent.
void settleFuel(Role& role);

}  // namespace hall
