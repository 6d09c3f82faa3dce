#pragma once
#include <cstdint>
#include <string>

class TechInfo;
class UIView;
struct SkillNumericalInfo;

// How a technology is shown, on its page and in the loadout alike.
bool isActive(const TechInfo& info);  // the player sets it off; the others work by themselves
std::string skillName(const TechInfo& info);

// Paths of pictures.
std::string techPicture(uint32_t type);
// The player's tank, with the part alight into which the technology goes.
std::string tankOfGlass(uint32_t type);
std::string skillSign(const TechInfo& info, const char* size);  // "middle", "big"
std::string kindPlate(const TechInfo& info);                    // behind the sign

void showSkillNumber(UIView& line, const SkillNumericalInfo& number);  // in a <skillnumber>
