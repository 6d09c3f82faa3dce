#pragma once
#include <cstdint>

class UIView;

// A <levelswitch> selects the ranking of one of the three land levels, or for legions also the one of all
// lands. `type` is a LAND_WAR_TOPLIST_TYPE.
void setLandName(UIView& levelSwitch, uint32_t type, bool ofLegions);
uint32_t adjacentType(uint32_t type, const UIView& arrow);
