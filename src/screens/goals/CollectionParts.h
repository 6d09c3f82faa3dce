#pragma once
#include "content/LT.h"
#include "data/GoalCodes.h"

class UIView;

// Functions that the collection event's screens share.
namespace collection {

PICKUP_EVENT_STAGE stage();
LTValue points(uint32_t count);   // a number of event points, followed by their icon
LTValues values(LTValue number);  // for a text with the placeholders #{num} and #{icon}
inline LTValues values(uint32_t number) { return values(LTValue{number}); }

// Appends a reward's cell to the "cells" of a row, which has room for four.
void addRewardCell(UIView& row, uint32_t reward_type, uint32_t reward_model, uint32_t reward_num);

}  // namespace collection
