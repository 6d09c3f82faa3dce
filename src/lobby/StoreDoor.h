#pragma once
#include "data/StoreCodes.h"

// To the tab that sells what the player is short of. The windows over the page close, since they would lie
// over the store as well.
void leadIntoStore(STORE_UI_TYPE tab);
