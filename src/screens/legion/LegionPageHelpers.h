#pragma once
#include "content/LT.h"
#include "screens/kit/Adviser.h"

// Functions that the pages of the legion's screen share.

constexpr uint32_t LegionPageWidth = 934;
uint32_t legionPageHeight();  // in layout units, from the tabs to the window's lower margin

// Returns the text of `key` in the style in which the adviser, who guides the player, speaks.
LTPieces advice(const std::string& key, const LTValues& values = {});

// Shows the adviser with the text of `key`, but only if the player has never been in a legion and may not
// found one yet.
void showFirstJoinArmyAvatar(const std::string& key);
LTValues firstLegionValues();  // the bonus for joining, and the rank that is needed for founding one

uint32_t ownLandColor();  // id of the colour of the legion's lands; the first colour if there is none
