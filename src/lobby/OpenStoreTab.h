#pragma once
#include "data/StoreCodes.h"

// Opens the store at this tab, for a player who is short of something. Closes the windows over the page,
// which would otherwise cover the store too.
void openStoreTab(STORE_UI_TYPE tab);
