#pragma once
#include "screens/kit/Reward.h"

// Returns the text below a prize of the market, for the reel and the summary. For shards it begins with the
// name, in `nameStyle` and `nameColor`.
LTPieces prizeCaption(const Good& prize, const char* nameStyle, const char* nameColor);
