#pragma once
#include <cstdint>
#include <string>

class TechInfo;
class UIView;
struct SkillNumericalInfo;

// Texts and pictures of technologies, for their page and for the loadout.
bool isActive(const TechInfo& info);  // triggered by the player; the others work by themselves
std::string skillName(const TechInfo& info);

// Paths of pictures.
std::string techPicture(uint32_t type);
// The player's tank, with the part highlighted that the technology improves.
std::string tankBlueprint(uint32_t type);
std::string skillIcon(const TechInfo& info, const char* size);  // "middle", "big"
std::string skillBackground(const TechInfo& info);              // the background of the icon

void showSkillNumber(UIView& line, const SkillNumericalInfo& number);  // fills a <skillnumber>
