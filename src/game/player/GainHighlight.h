#pragma once
#include "runtime/base/Callback.h"

struct XMO_Resources_Change;

// Shows the window that presents a gain (its highlight), without applying the gain. Calls `callback` when the
// window closes. Returns false if this type has no such window; then `callback` is not called.
bool highlightGain(const XMO_Resources_Change& gain, Callback<> callback);
