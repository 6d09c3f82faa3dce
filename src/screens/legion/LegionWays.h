#pragma once
#include "content/LT.h"
#include "screens/kit/Adviser.h"

// What the pages of the legion's screen share.

constexpr uint32_t LegionPageWidth = 934;
uint32_t legionPageHeight();  // units, from below the tabs to the window's margin

// The text of that key, for the adviser to say.
LTPieces advice(const std::string& key, const LTValues& values = {});

// To a player who has never been in a legion and may not found one yet.
void showFirstJoinArmyAvatar(const std::string& key);
LTValues firstLegionValues();  // the bonus for joining, and the rank from which he may found one

uint32_t ownLandColor();  // of the player's legion, else the first
