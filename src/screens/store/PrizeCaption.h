#pragma once
#include "screens/kit/Reward.h"

// Returns the text that is shown below a prize from a market box. For shards it begins with the name, in
// `nameStyle` and `nameColor`.
LTPieces prizeCaption(const Good& prize, const char* nameStyle, const char* nameColor);
