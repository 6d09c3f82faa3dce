#pragma once
#include <cstdint>
#include <string>

class UIButton2D;
struct LandWarLandInfo;

// Functions shared by the world map, its panels and the rules.

std::string landName(const LandWarLandInfo& land);
std::string zoneName(uint32_t zone_id);  // empty if the table has no such zone
// Returns the tiers of the tanks that are admitted on lands of this level.
std::string tierList(uint32_t level, const char* separator);
std::string bracketed(const std::string& key);  // the text of `key` in 【】

// These return 0 for a land about which the game server has sent nothing.
uint32_t ownerOf(const LandWarLandInfo& land);  // a legion's id, or 0
uint32_t attacksOn(const LandWarLandInfo& land);
// Like attacksOn(), but never above the maximum, for texts such as "2/3" that show both.
uint32_t cappedAttacksOn(const LandWarLandInfo& land);

// Marks a button as the selected one of its group by disabling it and enabling the others.
void selectInGroup(UIButton2D& button);
