#pragma once
#include <cstdint>
#include <string>

class TechInfo;
class UIView;
struct SkillNumericalInfo;

// Texts and pictures of technologies, for their page and for the loadout.

// Returns whether the player triggers the technology in battle. All others work by themselves.
bool isActive(const TechInfo& info);
std::string skillName(const TechInfo& info);

// The functions below return the paths of pictures.
std::string techPicture(uint32_t type);
// The player's tank, with the part highlighted that the technology improves.
std::string tankBlueprint(uint32_t type);
std::string skillIcon(const TechInfo& info, const char* size);  // `size` is "middle" or "big"
std::string skillBackground(const TechInfo& info);              // the background of the icon

void showSkillNumber(UIView& line, const SkillNumericalInfo& number);  // fills the layout piece <skillnumber>
