#pragma once
#include "shell/Single.h"

// The tip about renaming has been read: the next profile that is shown leaves the player only its rename
// button. He may have left the one to which the tip belonged.
struct RenameTip : OnDemand<RenameTip> {
    bool needLockEdit = false;
};
