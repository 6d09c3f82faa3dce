#pragma once
#include "runtime/base/Callback.h"

struct XMO_Resources_Change;

// The highlight of `setbonus` alone, for a gain that has been applied already. `callback` comes when it is
// taken down. False, and no callback, for a type that has none.
bool highlightGain(const XMO_Resources_Change& gain, Callback<> callback);
