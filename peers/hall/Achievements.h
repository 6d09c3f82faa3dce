#pragma once
#include "peers/hall/Hall.h"

// Achievements for signing in, which the sign-in calendar also shows.
namespace hall {

void countSignIn(Role& role);
// Returns the id of the next sign-in level and the days left to reach it, or zeros if there is none.
std::pair<uint32_t, uint32_t> nextSignInLevel(Role& role);

}  // namespace hall
