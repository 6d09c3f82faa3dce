#pragma once
#include <optional>
#include <string>

#include "runtime/system/Secrets.h"
#include "shell/Single.h"

// The store's account, as reported by the game hall at the last sign-in.
struct StoreAccount : OnDemand<StoreAccount> {
    std::optional<Secret> _NemmertAccessToken{std::in_place};  // never empty
    std::string _NemmertAccountID, _NemmertAccountName;
};
