#pragma once
#include "content/LT.h"
#include "data/LegionCodes.h"

class UIView;

// Fills a <medalbar> (pieces/medal.xml) for the player's legion: each level's target, the levels that it has
// reached, and the bar, which moves from where the player saw it last.
void showMedalBar(UIView& bar, LEGION_MEDAL_TYPE type, bool inWholePercents = false);

// Lights a <medal> that has been won, with the mark of its level. Level 0 leaves it grey.
void showMedal(UIView& medal, uint32_t level);

// How much of the bar so many points fill, from 0 to 1. Each level has an equal share.
double medalFraction(LEGION_MEDAL_TYPE type, uint32_t points, bool inWholePercents = false);

uint32_t medalPoints(LEGION_MEDAL_TYPE type);  // of the player's legion; 0 without one

LTPieces winPointIcon();  // small
