#pragma once
#include "peers/hall/Hall.h"

// What the calendar has to do with the achievements.
namespace hall {

void countSignIn(Role& role);
// The id of the next level for signing in, and the days that it still needs. Both 0 when none is left.
std::pair<uint32_t, uint32_t> nextSignInLevel(Role& role);

}  // namespace hall
