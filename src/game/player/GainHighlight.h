#pragma once
#include "runtime/base/Callback.h"

struct XMO_Resources_Change;

// Shows only the highlight of `setbonus`, for a gain that has already been applied. Calls `callback` when it
// closes. Returns false, without calling it, if the type has no highlight.
bool highlightGain(const XMO_Resources_Change& gain, Callback<> callback);
