#pragma once
#include <cstdint>

class UIView;

// A <levelswitch> steps through the rankings of the three land levels, and for legions on to that of all
// lands. A type is a LAND_WAR_TOPLIST_TYPE.
void setLandName(UIView& levelSwitch, uint32_t type, bool ofLegions);
uint32_t switchedType(uint32_t type, const UIView& arrow);
