#pragma once
#include <cstdint>

class UIView;

// The piece <levelswitch> has two arrows that switch between the rankings for the three land levels. Legions
// also have a ranking for all lands. `type` is a LAND_WAR_TOPLIST_TYPE.
void setLandName(UIView& levelSwitch, uint32_t type, bool ofLegions);
uint32_t adjacentType(uint32_t type, const UIView& arrow);
