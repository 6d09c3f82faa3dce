#pragma once
#include <cstdint>
#include <string>

class UIButton2D;
struct LandWarLandInfo;

// What the world map, its panels and the rules have in common.

std::string landName(const LandWarLandInfo& land);
std::string zoneName(uint32_t zone_id);                       // empty for one that the table lacks
std::string tierList(uint32_t level, const char* separator);  // of the tanks that such a land admits
std::string bracketed(const std::string& key);                // its text in 【】

// A land of which the game hall has not told has neither an owner nor attacks.
uint32_t ownerOf(const LandWarLandInfo& land);  // a legion's id, or 0
uint32_t attacksOn(const LandWarLandInfo& land);
uint32_t attacksUpToTheLimit(const LandWarLandInfo& land);  // where that stands beside them

// Among the buttons of its group it is the disabled one, which is how a choice looks here.
void showChosen(UIButton2D& button);
