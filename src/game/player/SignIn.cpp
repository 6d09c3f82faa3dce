#include "game/player/SignIn.h"

#include "runtime/base/Error.h"

void SignIn::login() { unbuilt("GameManager.login"); }
