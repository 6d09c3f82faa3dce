#pragma once
#include "shell/Single.h"

// Set when the player has read the tip about renaming: on the next profile that is shown, only the rename
// button works. Stored here because the player may have left the profile that showed the tip.
struct RenameTip : OnDemand<RenameTip> {
    bool needLockEdit = false;
};
