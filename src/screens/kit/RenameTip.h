#pragma once
#include "shell/Single.h"

// Set when the player has read the tip about renaming. The next profile page then accepts only presses on the
// rename button. This isn't stored in a page, since the player may have left the one that showed the tip.
struct RenameTip : OnDemand<RenameTip> {
    bool needLockEdit = false;
};
