#pragma once
#include <optional>
#include <string>

#include "runtime/system/Secrets.h"
#include "shell/Single.h"

// The player's account in the Nemmert store edition, as reported by the game server at the last sign-in.
struct StoreAccount : OnDemand<StoreAccount> {
    // Never empty. It is an optional only because a Secret can't be assigned.
    std::optional<Secret> _NemmertAccessToken{std::in_place};
    std::string _NemmertAccountID, _NemmertAccountName;
};
