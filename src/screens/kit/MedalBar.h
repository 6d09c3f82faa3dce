#pragma once
#include "content/LT.h"
#include "data/LegionCodes.h"

class UIView;

// Fills a <medalbar> (pieces/medal.xml) for the player's legion: the target of each level, the levels
// reached, and the bar, which starts at the value that the player saw last.
void showMedalBar(UIView& bar, LEGION_MEDAL_TYPE type, bool inWholePercents = false);

// Shows a won <medal> in colour, with the mark of its level. Level 0 leaves it grey.
void showMedal(UIView& medal, uint32_t level);

// Returns how much of the bar the points fill, from 0 to 1. Each level has an equal share.
double medalFraction(LEGION_MEDAL_TYPE type, uint32_t points, bool inWholePercents = false);

uint32_t medalPoints(LEGION_MEDAL_TYPE type);  // the points of the player's legion; 0 without a legion

LTPieces winPointIcon();  // the small icon of the win points
