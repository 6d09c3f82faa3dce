#pragma once
#include "screens/kit/Reward.h"

// What stands below a prize of the market, on the reel and in its summary. A shard's name comes first, in
// `nameStyle` and `nameColor`.
LTPieces prizeCaption(const Good& prize, const char* nameStyle, const char* nameColor);
