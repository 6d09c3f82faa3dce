#pragma once
#include "peers/hall/Hall.h"

// The achievements for signing in, as the sign-in calendar shows them.
namespace hall {

void countSignIn(Role& role);
// Returns the id of the next sign-in level and the days left to reach it, or zeros if there is none.
std::pair<uint32_t, uint32_t> nextSignInLevel(Role& role);

}  // namespace hall
