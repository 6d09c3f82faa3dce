#pragma once
#include "content/LT.h"
#include "screens/kit/Adviser.h"

// Shared by the pages of the legion's screen.

constexpr uint32_t LegionPageWidth = 934;
uint32_t legionPageHeight();  // in units, from the tabs to the window's lower margin

// Returns the text of `key` in the adviser's style.
LTPieces advice(const std::string& key, const LTValues& values = {});

// Shows a speech to a player who has never been in a legion and may not found one yet.
void showFirstJoinArmyAvatar(const std::string& key);
LTValues firstLegionValues();  // the bonus for joining, and the rank that is needed for founding one

uint32_t ownLandColor();  // the colour of the player's legion, or the first colour
